#include "core/UiPanel.h"

namespace Kite {

EnumTable EnumMembers<Corvane::Falvora::UI::UiPanel>::Read() {
    return EnumRange<Corvane::Falvora::UI::UiPanel, 0, 2004>::Read();
}

}  // namespace Kite
