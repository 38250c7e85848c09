#include "battle/UiCustomElementColorPreset.h"

namespace Corvane::Falvora::UI {

void UiCustomElementColorPreset::Describe(Type<UiCustomElementColorPreset>& type) {
    using Self = UiCustomElementColorPreset;
    type.Fields<&Self::MainColor, &Self::AllyColor, &Self::AdditionalColor, &Self::DangerColor>();
}

}  // namespace Corvane::Falvora::UI
