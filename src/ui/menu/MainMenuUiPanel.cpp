#include "ui/menu/MainMenuUiPanel.h"

#include <algorithm>

#include "engine/ui/Text.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

void MainMenuUiPanel::Describe(Type<MainMenuUiPanel>& type) {
    using Self = MainMenuUiPanel;
    type.Fields<&Self::_currentPlaneName, &Self::_questsButton>();
    type.Operations<&Self::OpenHangar, &Self::OpenQuests, &Self::OpenLootboxes, &Self::OpenSettings, &Self::OpenBank,
                    &Self::OpenMiner, &Self::OpenStatistics, &Self::OpenRaitings, &Self::OpenAchievents,
                    &Self::OpenGameModes, &Self::OpenChest, &Self::OpenOffers, &Self::OpenAdvertisementChoise,
                    &Self::OpenSessionRewards, &Self::OpenRoulettePanel>();
}

void MainMenuUiPanel::OpenPanel(UiPanel panel) {
    _stateManager->ChangeState(panel);
}

void MainMenuUiPanel::OnEnable() {
    UpdateAircraftName();
}

/// Of the kit that the player has selected.
void MainMenuUiPanel::UpdateAircraftName() {
    const ItemList<Kit>& kits = _playerProfile->Kits();
    auto selected = std::ranges::find_if(kits, [&](auto& kit) { return kit->Id() == _playerProfile->SelectedKitId(); });
    bool hasAircraft = selected != kits.end() && (*selected)->Aircraft;
    _currentPlaneName->SetText(hasAircraft ? (*selected)->Aircraft->Name() : "");
}

}  // namespace Corvane::Falvora::UI
