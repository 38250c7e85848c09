#include "engine/ui/Sides.h"

#include <algorithm>

#include "engine/scene/Type.h"

namespace Kite {

void Sides::ReadFrom(std::string_view text, FieldReader& reader) {
    bool isPair = std::count(text.begin(), text.end(), ' ') == 1;
    float read[4] = {};
    ReadNumbers(read, isPair ? 2 : 4, text, reader);
    *this = isPair ? Sides{read[0], read[1], read[0], read[1]} : Sides{read[0], read[1], read[2], read[3]};
}

}  // namespace Kite
