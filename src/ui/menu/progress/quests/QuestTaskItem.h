#pragma once

#include <optional>

#include "data/GameServerInterfaces.h"
#include "data/profile/PlayerProfile.h"
#include "data/quests/Quest.h"
#include "services/adverts/AdvertisementService.h"
#include "services/quests/QuestService.h"
#include "ui/framework/widgets/BaseRewardItem.h"
#include "ui/menu/hub/BattleSearch.h"
#include "ui/menu/progress/quests/QuestClaimAnimationHandler.h"

namespace Corvane::Falvora::UI {

class MoveToPosition;
class UIPopupsManager;

/// One task of a quest. It leads to where the task can be done, and gives its reward once it is.
class QuestTaskItem : public Component {
public:
    static constexpr const char* ADS_POPUP_TITLE_KEY = "NoAvailableAdsPopupTitle";
    static constexpr const char* ADS_POPUP_DESCRIPTION_KEY = "NoAvailableAdsPopupDescription";

    static void Describe(Type<QuestTaskItem>& type);
    void Init(ShopViewSettings& viewSettings, TablesManager& tables, QuestService& questService,
              AdvertisementService& advertisements, UIPopupsManager& popups, UiStateManager& stateManager,
              BattleSearch& battleSearch, PlayerProfile& profile, AnalyticsService& analytics);

    void SetupItem(std::shared_ptr<QuestTask> task, QuestClaimAnimationHandler& handler, Callback<> onClaimReward);
    /// The server is asked when the rewards have flown to their counters; not if the row is hidden before.
    void GetTaskReward();
    void OpenTaskPanel();

    Rect* GetReceiveRewardButton() const;
    bool IsCompleted() const { return _task && _task->Status == TaskStatus::Completed; }
    int Score() const { return _task ? _task->Score : 0; }

    void OnDisable() override;

private:
    void FillTask();
    Routine Claim();
    void ResolveClaim();
    void OpenChestsInBank();
    void OfferAdvertisement();
    void StartBattle();

    Ref<BaseRewardItem> _reward, _points;
    Ref<Text> _taskText, _progressText;
    Ref<SceneObject> _doneMark, _claimButton, _goToButton;
    Ref<Slider> _progress;
    Ref<SceneObject> _completedBar, _progressBar;
    Ref<CanvasGroup> _canvasGroup;
    Ref<MoveToPosition> _experienceEffect, _softEffect;

    std::shared_ptr<QuestTask> _task;
    Callback<> _onClaimReward;
    Ref<QuestClaimAnimationHandler> _claimHandler;
    std::optional<QuestClaimAnimationOperation> _claimOperation;

    ShopViewSettings* _viewSettings = nullptr;
    TablesManager* _tables = nullptr;
    QuestService* _questService = nullptr;
    AdvertisementService* _advertisements = nullptr;
    UIPopupsManager* _popups = nullptr;
    UiStateManager* _stateManager = nullptr;
    BattleSearch* _battleSearch = nullptr;
    PlayerProfile* _profile = nullptr;
    AnalyticsService* _analytics = nullptr;
};

}  // namespace Corvane::Falvora::UI
