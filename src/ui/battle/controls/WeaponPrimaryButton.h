#pragma once

#include "core/InstanceOfWorld.h"
#include "engine/ui/Sprite.h"
#include "ui/battle/controls/TriggerButton.h"

namespace Corvane::Falvora::UI {

/// The gun. Where it fires by itself, only its ammunition is shown.
class WeaponPrimaryButton : public TriggerButton {
public:
    using Base = TriggerButton;
    static void Describe(Type<WeaponPrimaryButton>& type);

    /// That of the running battle, or none.
    static constexpr InstanceOfWorld<WeaponPrimaryButton> Instance{};

    void DisableButtonFire() { _button->Object().SetActive(false); }
    void SetFire(bool fire);

    void OnCreate() override;
    void OnStart() override;
    void OnEnable() override;
    void OnFrame() override;

protected:
    void OnButtonPressed() override { SetFire(true); }
    void OnButtonReleased() override { SetFire(false); }

private:
    SpriteRef _autoShootIcon, _manualShootIcon;
    Ref<CanvasGroup> _canvasGroup;
    Ref<Image> _weaponIcon, _weaponReloadIcon, _currentWeaponTotalAmmo;
    Ref<Rect> _transform;
};

}  // namespace Corvane::Falvora::UI
