#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::UI {

/// The colours of the battle display, of which the player chooses one set.
struct UiCustomElementColorPreset {
    static void Describe(Type<UiCustomElementColorPreset>& type);

    Color MainColor;
    Color AllyColor{0, 1, 1, 1};
    Color AdditionalColor{1, 1, 0, 1};
    Color DangerColor{1, 0, 0, 1};
};

}  // namespace Corvane::Falvora::UI
