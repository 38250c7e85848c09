#pragma once

#include "data/profile/PlayerProfile.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Kite {
class Rect;
class Text;
}  // namespace Kite

namespace Corvane::Falvora::UI {

/// The hub: from here the player goes everywhere, and here he comes back to.
class MainMenuUiPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<MainMenuUiPanel>& type);
    void Init(PlayerProfile& playerProfile) { _playerProfile = &playerProfile; }

    void OpenHangar() { OpenPanel(UiPanel::AircraftHangar); }
    void OpenQuests() { OpenPanel(UiPanel::Quests); }
    void OpenLootboxes() { OpenPanel(UiPanel::Lootboxes); }
    void OpenSettings() { OpenPanel(UiPanel::Settings); }
    void OpenBank() { OpenPanel(UiPanel::Bank); }
    void OpenMiner() { OpenPanel(UiPanel::Miner); }
    void OpenStatistics() { OpenPanel(UiPanel::Statistics); }
    void OpenRaitings() { OpenPanel(UiPanel::Raitings); }
    void OpenAchievents() { OpenPanel(UiPanel::Achievements); }
    void OpenGameModes() { OpenPanel(UiPanel::GameModes); }
    void OpenChest() { OpenPanel(UiPanel::Chest); }
    void OpenOffers() { OpenPanel(UiPanel::SpecialOffer); }
    void OpenAdvertisementChoise() { OpenPanel(UiPanel::MenuAdvertisement); }
    void OpenSessionRewards() { OpenPanel(UiPanel::SessionRewards); }
    void OpenRoulettePanel() { OpenPanel(UiPanel::Roulette); }

    /// For the tutorial, which points at it.
    Rect* GetQuestsButton() const { return _questsButton.Get(); }

    void OnEnable() override;

private:
    void OpenPanel(UiPanel panel);
    void UpdateAircraftName();

    Ref<Text> _currentPlaneName;
    Ref<Rect> _questsButton;
    PlayerProfile* _playerProfile = nullptr;
};

}  // namespace Corvane::Falvora::UI
