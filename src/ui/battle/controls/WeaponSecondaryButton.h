#pragma once

#include "ui/battle/controls/TriggerButton.h"

namespace Corvane::Falvora {
inline namespace UI {
class ShopViewSettings;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// The selected missiles, rockets or bombs: their picture, name and number, and when the next one can go.
class WeaponSecondaryButton : public TriggerButton {
public:
    using Base = TriggerButton;
    static void Describe(Type<WeaponSecondaryButton>& type);
    void Init(ShopViewSettings& shopViewSettings);

    void OnStart() override;
    void OnFrame() override;

protected:
    void OnButtonPressed() override { SetFire(true); }
    void OnButtonReleased() override { SetFire(false); }

private:
    void MoveToTheLeft();
    void OnPlayerUpdated(Unit* previous, Unit& current);
    void OnWeaponChange(const StatusData::WeaponRef&, const StatusData::WeaponRef&);
    void OnOutOfAmmo(WeaponController&) { SetFire(false); }
    void SetFire(bool fire);
    void ShowIcon(const StatusData::WeaponRef& weapon);

    Ref<CanvasGroup> _canvasGroup;
    Ref<Image> _currentWeaponIcon, _currentWeaponIconReloadIcon, _currentWeaponTotalAmmo;
    Ref<Text> _currentWeaponNameText, _currentWeaponValueText;
    std::shared_ptr<SoundClip> _changeWeaponSound;
    Ref<AudioSource> _audioSource;  // by default its own
    Ref<Rect> _weaponSecondaryButton;

    ShopViewSettings* _shopViewSettings = nullptr;
    StatusData::WeaponRef _pictured;
    Color _defaultColor;
};

}  // namespace Corvane::Falvora::UI
