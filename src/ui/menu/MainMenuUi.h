#pragma once

#include "core/ITutorialProgress.h"
#include "data/profile/PlayerProfile.h"
#include "services/rewards/RewardsManager.h"
#include "ui/framework/popups/UIPopupsManager.h"
#include "ui/menu/MainMenuUiStateManager.h"

namespace Corvane::Falvora::UI {

/// When the player first comes to the hub, shows what he has got meanwhile.
class MainMenuUi : public Component {
public:
    static void Describe(Type<MainMenuUi>& type) { type.Fields<&MainMenuUi::_stateManager>(); }
    void Init(RewardsManager& rewardsManager, ITutorialProgress& tutorialService);

    void OnValidate() override;
    void OnStart() override { StartRoutine(ShowPopups()); }

private:
    Routine ShowPopups();

    Ref<MainMenuUiStateManager> _stateManager;
    RewardsManager* _rewardsManager = nullptr;
    ITutorialProgress* _tutorialService = nullptr;
};

/// The back key in the menu: back to the panel before, and from the hub out of the game, if the player means it.
class MainMenuUiPopupExit : public Component {
public:
    static void Describe(Type<MainMenuUiPopupExit>& type);
    void Init(UIPopupsManager& popups, PlayerProfile& profile, ITutorialProgress& tutorialService);

    void OnExit();

    void OnValidate() override;
    void OnFrame() override;

private:
    void AskToExit();

    Ref<MainMenuUiStateManager> _stateManager;
    UIPopupsManager* _popups = nullptr;
    PlayerProfile* _profile = nullptr;
    ITutorialProgress* _tutorialService = nullptr;
};

}  // namespace Corvane::Falvora::UI
