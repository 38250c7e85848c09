#include "presentation/effects/FlareBrightnessRandomizer.h"

#include "engine/graphics/LensFlare.h"

namespace Corvane::Falvora::Effects {

void FlareBrightnessRandomizer::Describe(Type<FlareBrightnessRandomizer>& type) {
    type.Fields<&FlareBrightnessRandomizer::_flare>();
}

void FlareBrightnessRandomizer::OnValidate() {
    if (!_flare) _flare = Get<LensFlare>();
}

void FlareBrightnessRandomizer::OnStart() {
    defaultScale = _flare->scale;
}

void FlareBrightnessRandomizer::OnFrame() {
    constexpr float Rate = 50;  // radians a second
    _flare->scale = defaultScale * std::abs(std::sin(Rate * Time::SceneTime()));
}

}  // namespace Corvane::Falvora::Effects
