#pragma once

#include "battle/BattleUnitsHolder.h"

namespace Corvane::Falvora::Effects {

/// Air that rushes past the lens, more of it with the afterburner.
class PlayerCameraEffects : public Component {
public:
    static void Describe(Type<PlayerCameraEffects>& type);
    void Init(BattleUnitsHolder& unitsHolder);

    void OnFrame() override;

private:
    void OnPlayerUpdated(Unit*, Unit& current) { _unit = &current; }

    Ref<ParticleSystem> _forsageParticles;
    Ref<Unit> _unit;
};

}  // namespace Corvane::Falvora::Effects
