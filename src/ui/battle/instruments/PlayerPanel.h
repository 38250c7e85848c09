#pragma once

#include "battle/BattleUnitsHolder.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// Base of the panels that show something of the player's aircraft. They do so late in the frame, when the aircraft
/// and the camera have moved, and not at all while he has none.
class PlayerPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    void Init(BattleUnitsHolder& unitsHolder) { _unitsHolder = &unitsHolder; }

    Unit* Player() const { return _unitsHolder->Player(); }

    void OnLateFrame() override {
        if (Unit* player = Player()) Follow(*player);
    }

protected:
    virtual void Follow(Unit& player) = 0;

    BattleUnitsHolder* _unitsHolder = nullptr;
};

}  // namespace Corvane::Falvora::UI
