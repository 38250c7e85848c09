#include "ui/battle/controls/WeaponPrimaryButton.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "ui/battle/controls/ScreenMirroring.h"
#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora::UI {

void WeaponPrimaryButton::Describe(Type<WeaponPrimaryButton>& type) {
    using Self = WeaponPrimaryButton;
    type.Fields<&Self::_autoShootIcon, &Self::_manualShootIcon, &Self::_canvasGroup, &Self::_weaponIcon,
                &Self::_weaponReloadIcon, &Self::_currentWeaponTotalAmmo, &Self::_transform>();
}

void WeaponPrimaryButton::OnCreate() {
    Base::OnCreate();
    Instance = this;
}

void WeaponPrimaryButton::OnStart() {
    const bool autoFire = ControlSettings::GetSettingValue(ControlSettingType::Autoshooting) == 1;
    _weaponIcon->SetSprite(autoFire ? _autoShootIcon : _manualShootIcon);
    _weaponReloadIcon->SetSprite(_weaponIcon->GetSprite());
    if (autoFire) DisableButtonFire();
    if (IsStickOnTheRight()) ReflectOnAnchor(*_transform);
}

/// A finger may have stayed on it, through a death or while the player chose other missiles.
void WeaponPrimaryButton::OnEnable() {
    if (_button->Pressed()) SetFire(true);
}

void WeaponPrimaryButton::SetFire(bool fire) {
    if (IInputController* controls = Controls()) controls->SetFireCannon(*this, fire);
}

void WeaponPrimaryButton::OnFrame() {
    const StatusData* status = LivingStatus();
    if (!status) return;

    const WeaponStatus* gun = StatusOf(*status, status->PrimaryWeapon());
    _currentWeaponTotalAmmo->SetFillAmount(gun ? gun->ClipAmmoPercent() : 0);
    _canvasGroup->SetAlpha(AlphaOf(gun));
}

}  // namespace Corvane::Falvora::UI
