#include "presentation/camera/PlayerCameraEffects.h"

#include "engine/graphics/ParticleSystem.h"

namespace Corvane::Falvora::Effects {

void PlayerCameraEffects::Describe(Type<PlayerCameraEffects>& type) {
    type.Fields<&PlayerCameraEffects::_forsageParticles>();
}

void PlayerCameraEffects::Init(BattleUnitsHolder& unitsHolder) {
    unitsHolder.OnPlayerUpdated.Subscribe(this, &PlayerCameraEffects::OnPlayerUpdated);
    _unit = unitsHolder.Player();
}

void PlayerCameraEffects::OnFrame() {
    constexpr float Calm = 5, Afterburner = 30;  // particles a second
    if (!_forsageParticles) return;
    const Unit* unit = _unit.Get();
    _forsageParticles->rate = !unit ? 0 : unit->AircraftData()->FlightInput()->AfterburnersOn ? Afterburner : Calm;
}

}  // namespace Corvane::Falvora::Effects
