#include "ui/battle/controls/TriggerButton.h"

#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora::UI {

void TriggerButton::OnCreate() {
    _button->OnPointedDown.Subscribe(this, &TriggerButton::OnButtonPressed);
    _button->OnPointedUp.Subscribe(this, &TriggerButton::OnButtonReleased);
}

IInputController* TriggerButton::Controls() const {
    const Unit* player = _unitsHolder->Player();
    return player ? player->Parts().InputController.Get() : nullptr;
}

const StatusData* TriggerButton::LivingStatus() const {
    const Unit* player = _unitsHolder->Player();
    return player && !player->Data()->Status().IsDead ? &player->Data()->Status() : nullptr;
}

const WeaponStatus* TriggerButton::StatusOf(const StatusData& status, const StatusData::WeaponRef& weapon) {
    const auto* found = status.WeaponStatus.Find(weapon);
    return found ? found->get() : nullptr;
}

float TriggerButton::AlphaOf(const WeaponStatus* weapon) {
    return weapon && weapon->HaveAmmoInClip() && !weapon->IsOverheated() ? 1 : 0.2f;
}

}  // namespace Corvane::Falvora::UI
