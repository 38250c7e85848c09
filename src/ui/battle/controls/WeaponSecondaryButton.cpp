#include "ui/battle/controls/WeaponSecondaryButton.h"

#include "battle/weapons/WeaponController.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/battle/controls/ScreenMirroring.h"
#include "ui/framework/ShopViewSettings.h"
#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora::UI {

void WeaponSecondaryButton::Describe(Type<WeaponSecondaryButton>& type) {
    using Self = WeaponSecondaryButton;
    type.Fields<&Self::_canvasGroup, &Self::_currentWeaponIcon, &Self::_currentWeaponIconReloadIcon,
                &Self::_currentWeaponTotalAmmo, &Self::_currentWeaponNameText, &Self::_currentWeaponValueText,
                &Self::_changeWeaponSound, &Self::_audioSource, &Self::_weaponSecondaryButton>();
}

void WeaponSecondaryButton::Init(ShopViewSettings& shopViewSettings) {
    _shopViewSettings = &shopViewSettings;
    if (!_audioSource) _audioSource = Get<AudioSource>();
    _unitsHolder->OnPlayerUpdated.Subscribe(this, &WeaponSecondaryButton::OnPlayerUpdated);
    if (Unit* player = _unitsHolder->Player()) OnPlayerUpdated(nullptr, *player);
    if (IsStickOnTheRight()) MoveToTheLeft();
}

void WeaponSecondaryButton::MoveToTheLeft() {
    TurnOver(_weaponSecondaryButton->Object());
    _weaponSecondaryButton->SetAnchors({1, 0}, {1, 0});
    _weaponSecondaryButton->SetAnchoredPosition({148, 0});
    for (Text* text : {&*_currentWeaponNameText, &*_currentWeaponValueText}) {
        TurnOver(text->Object());
        text->SetAlign({HorizontalAlign::Right, VerticalAlign::Middle});
    }
}

void WeaponSecondaryButton::OnStart() {
    _defaultColor = _currentWeaponValueText->GetColor();
}

void WeaponSecondaryButton::OnPlayerUpdated(Unit* previous, Unit& current) {
    using Self = WeaponSecondaryButton;
    if (previous) {
        previous->Data()->Status().OnSecondaryWeaponSelected.Unsubscribe(this, &Self::OnWeaponChange);
        previous->EventsManager().OnWeaponNoAmmo.Unsubscribe(this, &Self::OnOutOfAmmo);
    }
    current.Data()->Status().OnSecondaryWeaponSelected.Subscribe(this, &Self::OnWeaponChange);
    current.EventsManager().OnWeaponNoAmmo.Subscribe(this, &Self::OnOutOfAmmo);
}

void WeaponSecondaryButton::OnWeaponChange(const StatusData::WeaponRef&, const StatusData::WeaponRef&) {
    if (_changeWeaponSound && _audioSource) _audioSource->PlayOnce(_changeWeaponSound);
}

void WeaponSecondaryButton::SetFire(bool fire) {
    if (IInputController* controls = Controls()) controls->SetFireMissiles(*this, fire);
}

void WeaponSecondaryButton::OnFrame() {
    const StatusData* status = LivingStatus();
    if (!status) return;

    const WeaponStatus* launcher = StatusOf(*status, status->SecondaryWeapon());
    const int total = launcher ? launcher->TotalAmmo() : 0;
    const float reload = !launcher                     ? 0
                         : launcher->FireDelayPassed() ? 1
                                                       : launcher->FireTimer / launcher->Weapon->FireDelay();
    if (launcher) ShowIcon(launcher->Weapon);
    _currentWeaponNameText->SetText(launcher ? std::string_view(launcher->Weapon->Name()) : "---");
    _currentWeaponValueText->SetText(std::to_string(total));
    _currentWeaponValueText->SetColor(total < 1 ? Color{1, 0, 0, 1} : _defaultColor);
    _currentWeaponIconReloadIcon->SetFillAmount(reload);
    _currentWeaponTotalAmmo->SetFillAmount(launcher ? launcher->ClipAmmoPercent() : 0);
    _canvasGroup->SetAlpha(AlphaOf(launcher));
}

void WeaponSecondaryButton::ShowIcon(const StatusData::WeaponRef& weapon) {
    if (weapon == _pictured) return;
    _pictured = weapon;
    SpriteRef icon = _shopViewSettings->GetShopIcon(weapon->ResourcesName());
    if (!icon) return;
    _currentWeaponIcon->SetSprite(std::move(icon));
    _currentWeaponIcon->SetEnabled(true);
}

}  // namespace Corvane::Falvora::UI
