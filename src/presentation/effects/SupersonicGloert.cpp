#include "presentation/effects/SupersonicGloert.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/graphics/MeshRenderer.h"

namespace Corvane::Falvora::Effects {

void SupersonicGloert::Describe(Type<SupersonicGloert>& type) {
    using Self = SupersonicGloert;
    type.Fields<&Self::_maxDensity, &Self::_outerRadiusShift, &Self::_outerRadiusBase, &Self::_innerRadiusShift,
                &Self::_innerRadiusBase, &Self::_aircraft, &Self::_renderer>();
}

void SupersonicGloert::OnValidate() {
    if (!_renderer) _renderer = Get<MeshRenderer>();
}

void SupersonicGloert::OnCreate() {
    if (!_aircraft) _aircraft = Object().GetAbove<PhysicalAircraft>();
}

void SupersonicGloert::SetVisibility(bool visible) {
    SceneObjectUtils::SetBehaviourEnabledFast(*_renderer, visible);
}

void SupersonicGloert::OnFrame() {
    static const NameId InnerRadiusShift{"_innerRadiusShift"}, OuterRadiusShift{"_outerRadiusShift"},
        NoiseTextureShift{"_noiseTextureShift"}, InnerRadius{"_innerRadius"}, OuterRadius{"_outerRadius"},
        BaseDensity{"_baseDensity"};

    if (_aircraft) _force = 1 - Clamp01(std::fabs(_aircraft->FlightParameters().MachSpeed - 1) * 20);
    const bool isSeen = _force > 0.01f;
    SetVisibility(isSeen);
    if (!isSeen) return;

    const auto shift = [this](float range) {
        const float x = _random.Next() * range;
        return Vector4(x, _random.Next() * range, 0, 0);
    };
    MaterialValues& values = _renderer->OwnMaterial().values;
    values.Set(InnerRadiusShift, shift(_innerRadiusShift));
    values.Set(OuterRadiusShift, shift(_outerRadiusShift));
    values.Set(NoiseTextureShift, shift(1));
    values.Set(InnerRadius, _innerRadiusBase - _force);
    values.Set(OuterRadius, _outerRadiusBase);
    values.Set(BaseDensity, std::clamp(_force * (_maxDensity + 1) - 1, -1.0f, _maxDensity));
}

}  // namespace Corvane::Falvora::Effects
