#include "core/TypeNames.h"

namespace Corvane::Falvora::Utilities::Utility {

std::string GetFullNameOfWritten(std::string_view typeAsWritten, bool isShortMode) {
    // Each name within is shortened by itself: "A::Table<A::Row, int>" gives "Table<Row, int>".
    std::string name;
    size_t nameStart = 0;
    for (size_t i = 0; i < typeAsWritten.size(); i++) {
        char c = typeAsWritten[i];
        if (typeAsWritten.substr(i).starts_with("(anonymous namespace)::")) {
            i += 22;
        } else if (c == ':') {
            i++;
            if (isShortMode) {
                name.resize(nameStart);
            } else {
                name += '.';
            }
        } else {
            name += c;
            if (c == '<' || c == ' ') nameStart = name.size();
        }
    }
    return name;
}

}  // namespace Corvane::Falvora::Utilities::Utility
