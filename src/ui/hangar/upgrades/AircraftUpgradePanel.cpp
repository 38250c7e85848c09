#include "ui/hangar/upgrades/AircraftUpgradePanel.h"

#include "ui/framework/UiStateManager.h"
#include "ui/hangar/statistics/AircraftStatsPanel.h"

namespace Corvane::Falvora::UI {

void AircraftUpgradePanel::Show(bool animated) {
    Base::Show(animated);
    _statsPanel = _stateManager->GetPanel<AircraftStatsPanel>(UiPanel::AircraftStats);
    _statsPanel->SetupPosition(PanelPosition::Right);
    Setup(_hangar->SelectedAircraft);
    _hangar->LoadItemDoll(_hangar->SelectedAircraft);
}

void AircraftUpgradePanel::Hide(bool animated) {
    Base::Hide(animated);
    if (_statsPanel) _statsPanel->CompareWith(nullptr);
}

void AircraftUpgradePanel::CompareWithLevel(int level) {
    auto upgraded = ShownAircraft().Clone();
    upgraded->SetUpgradeLevel(CurrentGroupId, level);
    _statsPanel->UpdateByUpgradeGroup(GroupParameters());
    _statsPanel->CompareWith(upgraded);
}

}  // namespace Corvane::Falvora::UI
