#include "ui/battle/awareness/sights/CannonCrosshair.h"

#include "battle/weapons/CannonController.h"
#include "engine/anim/Animator.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/battle/awareness/HudProjection.h"

namespace Corvane::Falvora::UI {

namespace {

constexpr float AimDistance = 1000;  // metres

}  // namespace

void CannonCrosshair::Describe(Type<CannonCrosshair>& type) {
    using Self = CannonCrosshair;
    type.Fields<&Self::_animator, &Self::_canvasGroup, &Self::_defaultSprite, &Self::_readySprite, &Self::_crosshair,
                &Self::_overheat, &Self::_overheatText, &Self::_ammoValue, &Self::_ammoText>();
}

void CannonCrosshair::OnStart() {
    _defaultColor = _crosshair->GetColor();
}

void CannonCrosshair::OnHit() {
    static const NameId Hit{"Hit"};
    if (_animator) _animator->SetTrigger(Hit);
}

void CannonCrosshair::OnLateFrame() {
    const Model::WeaponStatus* gun = WeaponStatus();
    if (!gun || Unit()->Data()->Status().IsDead) return;
    const StatusData& status = Unit()->Data()->Status();
    const bool hasTarget = status.PrimaryWeaponTarget() != nullptr;

    const HudProjection projection(*_camera, *this);
    EaseTo(Rect::Of(Object()), projection.ToCanvas(AimPoint(status)));

    const bool isAhead = projection.ToCanvas(Ahead(AimDistance)).z >= 0;
    _canvasGroup->SetAlpha(!isAhead ? 0 : gun->IsOverheated() || gun->HaveAmmoInClip() ? 1 : hasTarget ? 0.2f : 0);
    _crosshair->SetSprite(hasTarget ? _readySprite : _defaultSprite);
    ShowState(*gun);
}

/// The barrel follows its target.
Vector3 CannonCrosshair::AimPoint(const StatusData& status) const {
    const auto* controller = status.PrimaryWeaponTarget() ? status.WeaponControllers.Find(Weapon) : nullptr;
    const auto* cannon = controller ? dynamic_cast<const CannonController*>(controller->Get()) : nullptr;
    if (!cannon || cannon->FirePointForward() == ZeroVector) return Ahead(AimDistance);
    return cannon->Object().Position() + cannon->FirePointForward() * AimDistance;
}

void CannonCrosshair::ShowState(const Model::WeaponStatus& gun) {
    _ammoValue->SetFillAmount(gun.ClipAmmoPercent());
    _ammoValue->Object().SetActive(!gun.IsOverheated());
    _ammoText->Object().SetActive(!gun.HaveAmmoInClip());
    _overheat->SetFillAmount(gun.Temperature);
    _overheatText->Object().SetActive(gun.IsOverheated());
    _crosshair->SetColor(gun.IsOverheated() || !gun.HaveAmmoInClip() ? Color{1, 0, 0, 1} : _defaultColor);
}

}  // namespace Corvane::Falvora::UI
