#pragma once

#include "ui/hangar/statistics/WeaponStatsPanel.h"
#include "ui/hangar/upgrades/ItemUpgradePanel.h"

namespace Corvane::Falvora::UI {

/// Upgrades the hangar's selected weapon.
class WeaponUpgradePanel : public ItemUpgradePanel<Weapon, WeaponStatsPanel> {
public:
    using Base = ItemUpgradePanel;

    WeaponUpgradePanel() : ItemUpgradePanel(&HangarController::SelectedWeapon, UiPanel::WeaponStats) {}

private:
    TutorialTriggerType UpgradeTrigger() const override { return TutorialTriggerType::WeaponUpgradeComplete; }
};

}  // namespace Corvane::Falvora::UI
