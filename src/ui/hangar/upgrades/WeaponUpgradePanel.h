#pragma once

#include "ui/hangar/upgrades/UpgradePanelBase.h"

namespace Corvane::Falvora::UI {

class WeaponStatsPanel;

/// Upgrades the hangar's selected weapon.
class WeaponUpgradePanel : public UpgradePanelBase {
public:
    using Base = UpgradePanelBase;

    void Show(bool animated) override;
    void Hide(bool animated) override;

private:
    void CompareWithLevel(int level) override;
    TutorialTriggerType UpgradeTrigger() const override { return TutorialTriggerType::WeaponUpgradeComplete; }

    Ref<WeaponStatsPanel> _statsPanel;
};

}  // namespace Corvane::Falvora::UI
