#include "ui/battle/awareness/sights/CrosshairPanel.h"

#include "battle/weapons/WeaponController.h"
#include "ui/battle/awareness/WarningTone.h"
#include "ui/battle/awareness/sights/CrosshairBase.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora::UI {

void CrosshairPanel::Describe(Type<CrosshairPanel>& type) {
    using Self = CrosshairPanel;
    type.Fields<&Self::_cannonCrosshair, &Self::_missleCrosshair, &Self::_unguidedMissileCrosshair,
                &Self::_trackingMissileCrosshair, &Self::_bombCrosshair, &Self::_lockingSound, &Self::_lockedSound,
                &Self::_lockSource>();
}

CrosshairBase& CrosshairPanel::GetCrosshair(CrosshairId id) const {
    switch (id) {
        case CrosshairId::Cannon:
            return *_cannonCrosshair;
        case CrosshairId::Missile:
            return *_missleCrosshair;
        case CrosshairId::UnguidedMissile:
            return *_unguidedMissileCrosshair;
        case CrosshairId::TrackingMissile:
            return *_trackingMissileCrosshair;
        case CrosshairId::Bomb:
            return *_bombCrosshair;
    }
    throw ArgumentOutOfRangeError("id", std::to_string(int(id)));
}

void CrosshairPanel::OnStart() {
    _unitsHolder->OnPlayerUpdated.Subscribe(this, &CrosshairPanel::OnPlayerUpdated);
    if (Player()) OnPlayerUpdated(nullptr, *Player());
}

void CrosshairPanel::OnPlayerUpdated(Unit* previous, Unit& player) {
    using Self = CrosshairPanel;
    for (const auto& sight :
         {_cannonCrosshair, _missleCrosshair, _unguidedMissileCrosshair, _trackingMissileCrosshair, _bombCrosshair})
        sight->Clear();

    if (previous) {
        previous->EventsManager().OnWeaponHit.Unsubscribe(this, &Self::OnWeaponHit);
        previous->EventsManager().OnWeaponShoot.Unsubscribe(this, &Self::OnWeaponShoot);
        previous->Data()->Status().OnPrimaryWeaponSelected.Unsubscribe(this, &Self::OnPrimaryWeaponSelected);
        previous->Data()->Status().OnSecondaryWeaponSelected.Unsubscribe(this, &Self::OnSecondaryWeaponSelected);
    }
    StatusData& status = player.Data()->Status();
    player.EventsManager().OnWeaponHit.Subscribe(this, &Self::OnWeaponHit);
    player.EventsManager().OnWeaponShoot.Subscribe(this, &Self::OnWeaponShoot);
    status.OnPrimaryWeaponSelected.Subscribe(this, &Self::OnPrimaryWeaponSelected);
    status.OnSecondaryWeaponSelected.Subscribe(this, &Self::OnSecondaryWeaponSelected);

    ShowSight(_primaryCrosshair, status.PrimaryWeapon());
    ShowSight(_secondaryCrosshair, status.SecondaryWeapon());
}

void CrosshairPanel::ShowSight(Ref<CrosshairBase>& slot, const WeaponRef& weapon) {
    if (slot) slot->Object().SetActive(false);
    if (!weapon || !Player()) return;

    slot = &GetCrosshair(weapon->Crosshair());
    slot->Object().SetActive(true);
    slot->Setup(weapon, *Player());
}

void CrosshairPanel::OnWeaponShoot(WeaponController& controller) {
    GetCrosshair(controller.Weapon()->Crosshair()).OnShoot();
}

void CrosshairPanel::OnWeaponHit(WeaponController& controller) {
    GetCrosshair(controller.Weapon()->Crosshair()).OnHit();
}

/// The steady tone comes when all that are being locked are locked.
void CrosshairPanel::Follow(Unit&) {
    const TargetController* targets = _secondaryCrosshair ? _secondaryCrosshair->TargetControl() : nullptr;
    if (!targets) return;

    const int engaged = targets->GetLockedAndProgressTargetsCountSecondary();
    const bool areLocked = targets->GetLocketTargetsCountSecondary() == engaged;
    HoldTone(*_lockSource, engaged == 0 ? nullptr : areLocked ? _lockedSound : _lockingSound);
}

}  // namespace Corvane::Falvora::UI
