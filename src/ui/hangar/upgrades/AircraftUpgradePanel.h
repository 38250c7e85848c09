#pragma once

#include "ui/hangar/statistics/AircraftStatsPanel.h"
#include "ui/hangar/upgrades/ItemUpgradePanel.h"

namespace Corvane::Falvora::UI {

/// Upgrades the hangar's selected aircraft.
class AircraftUpgradePanel : public ItemUpgradePanel<Aircraft, AircraftStatsPanel> {
public:
    using Base = ItemUpgradePanel;

    AircraftUpgradePanel() : ItemUpgradePanel(&HangarController::SelectedAircraft, UiPanel::AircraftStats) {}

private:
    TutorialTriggerType UpgradeTrigger() const override { return TutorialTriggerType::AircraftUpgradeComplete; }
};

}  // namespace Corvane::Falvora::UI
