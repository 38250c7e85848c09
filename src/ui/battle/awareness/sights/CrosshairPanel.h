#pragma once

#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora {
inline namespace UI {
class CrosshairBase;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Holds a sight of each kind and shows those of the two selected weapons. It also sounds the missiles' lock.
class CrosshairPanel : public PlayerPanel {
public:
    using Base = PlayerPanel;
    static void Describe(Type<CrosshairPanel>& type);

    /// Throws ArgumentOutOfRangeError for what is no kind.
    CrosshairBase& GetCrosshair(CrosshairId id) const;

    void OnStart() override;

protected:
    void Follow(Unit& player) override;

private:
    using WeaponRef = StatusData::WeaponRef;

    void OnPlayerUpdated(Unit* previous, Unit& player);
    void OnPrimaryWeaponSelected(const WeaponRef&, const WeaponRef& weapon) { ShowSight(_primaryCrosshair, weapon); }
    void OnSecondaryWeaponSelected(const WeaponRef&, const WeaponRef& weapon) {
        ShowSight(_secondaryCrosshair, weapon);
    }
    void ShowSight(Ref<CrosshairBase>& slot, const WeaponRef& weapon);
    void OnWeaponShoot(WeaponController& controller);
    void OnWeaponHit(WeaponController& controller);

    Ref<CrosshairBase> _cannonCrosshair, _missleCrosshair, _unguidedMissileCrosshair, _trackingMissileCrosshair,
        _bombCrosshair;
    std::shared_ptr<SoundClip> _lockingSound, _lockedSound;
    Ref<AudioSource> _lockSource;
    Ref<CrosshairBase> _primaryCrosshair, _secondaryCrosshair;
};

}  // namespace Corvane::Falvora::UI
