#include "presentation/effects/GloertAoaEffect.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/graphics/MeshRenderer.h"
#include "presentation/UsualFrames.h"

namespace Corvane::Falvora::Effects {

void GloertAoaEffect::Describe(Type<GloertAoaEffect>& type) {
    type.Fields<&GloertAoaEffect::_aircraft, &GloertAoaEffect::_renderer>();
}

void GloertAoaEffect::OnValidate() {
    if (!_renderer) _renderer = Get<MeshRenderer>();
}

void GloertAoaEffect::OnCreate() {
    if (!_aircraft) _aircraft = Object().GetAbove<PhysicalAircraft>();
}

void GloertAoaEffect::SetVisibility(bool visible) {
    SceneObjectUtils::SetBehaviourEnabledFast(*_renderer, visible);
}

/// 0 to 1, and less close to the stall speed.
float GloertAoaEffect::GetForce(const FlightParameters& flight) {
    constexpr float FirstSeenAngle = 3;  // degrees
    if (flight.StallSpeed <= 0 || flight.CriticalAngleOfAttack <= 0) return 0;
    const float most = Clamp01((flight.SpeedModulo - flight.StallSpeed) * 0.5f / flight.StallSpeed + 0.5f);
    const float angle = flight.AngleOfAttack * DegreesPerRadian - FirstSeenAngle;
    return std::clamp(angle / (flight.CriticalAngleOfAttack * DegreesPerRadian), 0.0f, most);
}

void GloertAoaEffect::OnFrame() {
    static const NameId BaseDensity{"_baseDensity"}, UvxShift{"_uvxShift"};
    if (_aircraft) {
        _speed = _aircraft->FlightParameters().SpeedModulo;
        _force = GetForce(_aircraft->FlightParameters());
    }
    _currentUvyShift += _speed * 0.0005f * UsualFrames();
    const bool isSeen = _force > 0.01f;
    SetVisibility(isSeen);
    if (!isSeen) return;
    MaterialValues& values = _renderer->OwnMaterial().values;
    values.Set(BaseDensity, std::clamp(2 * _force - 1, -1.0f, 1.0f));
    values.Set(UvxShift, _currentUvyShift);
}

}  // namespace Corvane::Falvora::Effects
