#include "battle/projectiles/RocketTrap.h"

#include "engine/graphics/LensFlare.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/physics/RigidBody.h"
#include "flight/AircraftCalculations.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Battle {

void RocketTrap::Describe(Type<RocketTrap>& type) {
    using Self = RocketTrap;
    type.Fields<&Self::TimeToLiveMax, &Self::_avoidChance, &Self::_flare, &Self::_target, &Self::_rigidbody>();
}

void RocketTrap::OnValidate() {
    if (!_target) _target = Get<Units::Target>();
    if (!_rigidbody) _rigidbody = Get<RigidBody>();
}

void RocketTrap::Setup(Unit& unit, const Vector3& velocity) {
    _ownerUnit = &unit;
    _timeToLive = TimeToLiveMax;
    _rigidbody->SetVelocity(velocity);
}

/// The drag comes with the steps, so that it is the same at every frame rate.
void RocketTrap::OnStep() {
    constexpr float FullDrag = 0.001f, TopOfTheAir = 100000;
    const float height = _rigidbody->Position().y;
    if (height < TopOfTheAir)
        _rigidbody->AddForce(AircraftCalculations::AerodynamicForce(_rigidbody->Velocity(), FullDrag, height));
}

void RocketTrap::OnFrame() {
    _timeToLive -= Time::Delta();
    if (_timeToLive <= 0 && !std::exchange(_isFading, true)) StartRoutine(FadeOut());
}

Routine RocketTrap::FadeOut() {
    constexpr float FadeTime = 3;  // seconds
    for (ParticleSystem* sparks : Object().GetAllBelow<ParticleSystem>()) sparks->SetEmission(false);
    for (float left = FadeTime; left > 0;) {
        left -= Time::Delta();
        if (_flare) _flare->brightness = _flare->color.a = Clamp01(left / FadeTime);
        co_await NextFrame();
    }
    Object().Destroy();
}

}  // namespace Corvane::Falvora::Battle
