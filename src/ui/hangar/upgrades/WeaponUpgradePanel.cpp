#include "ui/hangar/upgrades/WeaponUpgradePanel.h"

#include "ui/framework/UiStateManager.h"
#include "ui/hangar/statistics/WeaponStatsPanel.h"

namespace Corvane::Falvora::UI {

void WeaponUpgradePanel::Show(bool animated) {
    _statsPanel = _stateManager->GetPanel<WeaponStatsPanel>(UiPanel::WeaponStats);
    _statsPanel->SetupPosition(PanelPosition::Right);
    Base::Show(animated);
    Setup(_hangar->SelectedWeapon);
    _hangar->LoadItemDoll(_hangar->SelectedWeapon);
}

void WeaponUpgradePanel::Hide(bool animated) {
    Base::Hide(animated);
    if (_statsPanel) _statsPanel->CompareWith(nullptr);
}

void WeaponUpgradePanel::CompareWithLevel(int level) {
    auto upgraded = _hangar->SelectedWeapon->Clone();
    upgraded->SetUpgradeLevel(CurrentGroupId, level);
    _statsPanel->CompareWith(upgraded);
    _statsPanel->UpdateByUpgradeGroup(GroupParameters());
}

}  // namespace Corvane::Falvora::UI
