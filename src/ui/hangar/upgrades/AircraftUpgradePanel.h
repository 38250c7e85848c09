#pragma once

#include "ui/hangar/upgrades/UpgradePanelBase.h"

namespace Corvane::Falvora::UI {

class AircraftStatsPanel;

/// Upgrades the hangar's selected aircraft.
class AircraftUpgradePanel : public UpgradePanelBase {
public:
    using Base = UpgradePanelBase;

    void Show(bool animated) override;
    void Hide(bool animated) override;

private:
    void CompareWithLevel(int level) override;
    TutorialTriggerType UpgradeTrigger() const override { return TutorialTriggerType::AircraftUpgradeComplete; }

    Ref<AircraftStatsPanel> _statsPanel;
};

}  // namespace Corvane::Falvora::UI
