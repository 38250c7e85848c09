#pragma once

#include "battle/BattleUnitsHolder.h"
#include "ui/battle/controls/PushButton.h"

namespace Corvane::Falvora::UI {

/// Base of the buttons that hold one of the aircraft's triggers as long as they are pressed, and show what is left.
class TriggerButton : public Component {
public:
    static void Describe(Type<TriggerButton>& type) { type.Fields<&TriggerButton::_button>(); }
    void Init(BattleUnitsHolder& unitsHolder) { _unitsHolder = &unitsHolder; }

    void OnCreate() override;

protected:
    virtual void OnButtonPressed() = 0;
    virtual void OnButtonReleased() = 0;

    /// Of the player's aircraft, or none.
    IInputController* Controls() const;
    /// None while he is dead, too.
    const StatusData* LivingStatus() const;
    /// None without a weapon.
    static const WeaponStatus* StatusOf(const StatusData& status, const StatusData::WeaponRef& weapon);
    /// A weapon that can't fire looks faint.
    static float AlphaOf(const WeaponStatus* weapon);

    Ref<PushButton> _button;
    BattleUnitsHolder* _unitsHolder = nullptr;
};

}  // namespace Corvane::Falvora::UI
