#pragma once

#include "battle/BattleUnitsHolder.h"

namespace Corvane::Falvora {

/// Lets a computer pilot fly the player's aircraft, this one and all that follow, for as long as it lives.
class Autopilot : public Component {
public:
    /// In the battle that is running.
    static void Switch(World& world, bool isOn);

    void Init(BattleUnitsHolder& unitsHolder) { _unitsHolder = &unitsHolder; }

    void OnFrame() override;
    void OnDestroy() override;

private:
    BattleUnitsHolder* _unitsHolder = nullptr;
    Ref<Unit> _flown;
    bool _wasSteeredByDirection = false;
};

}  // namespace Corvane::Falvora
