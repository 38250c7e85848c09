#include "ui/menu/progress/quests/QuestTaskItem.h"

#include "data/shop/ShopOffer.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/framework/QuestsMethods.h"
#include "ui/framework/popups/UIPopupsManager.h"
#include "ui/menu/progress/quests/MoveToPosition.h"
#include "ui/menu/store/IBankPanel.h"

namespace Corvane::Falvora::UI {

static constexpr float ClaimedAlpha = 0.3f;

void QuestTaskItem::Describe(Type<QuestTaskItem>& type) {
    using Self = QuestTaskItem;
    type.Fields<&Self::_reward, &Self::_points, &Self::_taskText, &Self::_progressText, &Self::_doneMark,
                &Self::_claimButton, &Self::_goToButton, &Self::_progress, &Self::_completedBar, &Self::_progressBar,
                &Self::_canvasGroup, &Self::_experienceEffect, &Self::_softEffect>();
    type.Operations<&Self::GetTaskReward, &Self::OpenTaskPanel>();
}

void QuestTaskItem::Init(ShopViewSettings& viewSettings, TablesManager& tables, QuestService& questService,
                         AdvertisementService& advertisements, UIPopupsManager& popups, UiStateManager& stateManager,
                         BattleSearch& battleSearch, PlayerProfile& profile, AnalyticsService& analytics) {
    _viewSettings = &viewSettings;
    _tables = &tables;
    _questService = &questService;
    _advertisements = &advertisements;
    _popups = &popups;
    _stateManager = &stateManager;
    _battleSearch = &battleSearch;
    _profile = &profile;
    _analytics = &analytics;
}

void QuestTaskItem::SetupItem(std::shared_ptr<QuestTask> task, QuestClaimAnimationHandler& handler,
                              Callback<> onClaimReward) {
    _task = std::move(task);
    _claimHandler = &handler;
    _onClaimReward = std::move(onClaimReward);
    FillTask();
}

void QuestTaskItem::FillTask() {
    _taskText->SetText(QuestsMethods::GetTaskText(*_task));
    _progress->SetValue(_task->Progress());
    _progressText->SetText(FormatText("{0} / {1}", _task->Counter, _task->Goal));

    _reward->Object().SetActive(!_task->Rewards.empty());
    if (!_task->Rewards.empty()) _reward->Initialize(_task->Rewards.front(), *_viewSettings, *_tables);
    _points->Initialize(std::make_shared<Reward>(RewardType::QuestPoints, _task->Score), *_viewSettings, *_tables);

    bool isOpen = _task->Status == TaskStatus::Available, isClaimed = _task->Status == TaskStatus::RewardReceived;
    _doneMark->SetActive(isClaimed);
    _claimButton->SetActive(IsCompleted());
    _goToButton->SetActive(isOpen);
    _progressBar->SetActive(isOpen);
    _completedBar->SetActive(!isOpen);
    _canvasGroup->SetAlpha(isClaimed ? ClaimedAlpha : 1);
}

Rect* QuestTaskItem::GetReceiveRewardButton() const {
    return _claimButton->Get<Rect>();
}

// ---- claiming ----

void QuestTaskItem::GetTaskReward() {
    if (IsCompleted() && !_claimOperation && !_questService->IsTaskClaimed(_task->Key)) StartRoutine(Claim());
}

Routine QuestTaskItem::Claim() {
    _claimOperation = _claimHandler->RegisterClaimAnimation();
    RoutineHandle experience = _experienceEffect->Move();
    if (!_task->Rewards.empty() && _task->Rewards.front()->RewardType == RewardType::Soft)
        co_await _softEffect->MoveCoroutine();
    while (experience.IsRunning()) co_await NextFrame();

    // An earlier answer may have been lost, and the list that shows the reward as his come during this flight.
    if (_questService->IsTaskRewarded(_task->Key)) {
        _questService->RequestQuests();
    } else {
        _onClaimReward();
        _questService->GetTaskReward(_task->Key);
    }
    ResolveClaim();
}

void QuestTaskItem::ResolveClaim() {
    if (auto operation = std::exchange(_claimOperation, {})) operation->Resolve();
}

void QuestTaskItem::OnDisable() {
    ResolveClaim();
}

// ---- the way to the task ----

void QuestTaskItem::OpenTaskPanel() {
    if (!_task || _stateManager->IsSwitching()) return;
    using enum TaskType;
    switch (_task->Type()) {
        case EnterGame:
            return _stateManager->ChangeState(UiPanel::MainMenu);
        case GetSessionReward:
            return _stateManager->ChangeState(UiPanel::SessionRewards);
        case PlayMatch:
        case WinMatch:
        case KillQuest:
        case KillStreakQuest:
        case DestroyMothership:
        case EnterPlayMatch:
            return _stateManager->ChangeState(UiPanel::GameModes);
        case BuyBank:
            return IBankPanel::Open(*_stateManager, ShopCurrency::Hard);
        case WatchAdds:
            return OfferAdvertisement();
        case UpgradePlanes:
        case UpgradeCannon:
        case UpgradeMissile:
            return _stateManager->ChangeState(UiPanel::AircraftHangar);
        case OpenStandartChest:
        case OpenLegendaryChest:
        case OpenPremiumChest:
            return OpenChestsInBank();
        case Unknown:
            return;
    }
}

void QuestTaskItem::OpenChestsInBank() {
    if (!_stateManager->HasPanel(UiPanel::Bank)) return;
    _stateManager->ChangeState(UiPanel::Bank);
    if (auto* bank = _stateManager->GetPanel<IBankPanel>(UiPanel::Bank)) bank->MoveToChests();
}

void QuestTaskItem::OfferAdvertisement() {
    if (_advertisements->CanShowAdvertisementAt(AdvertisementTarget::MainMenu))
        return _stateManager->ChangeState(UiPanel::MenuAdvertisement);
    _popups->ShowPopup({.Header = Translate(ADS_POPUP_TITLE_KEY),
                        .Text = Translate(ADS_POPUP_DESCRIPTION_KEY),
                        .Type = UiPanel::PopupNoAvailableAds,
                        .OnAgree = {this, &QuestTaskItem::StartBattle}});
}

void QuestTaskItem::StartBattle() {
    if (!_profile->CheckReadyForBattle(true)) return;
    _analytics->LogStartMatchmaking(VessikRoomType::All, "main_menu");
    _battleSearch->Start(VessikRoomType::All);
    _stateManager->ChangeState(UiPanel::MainMenu, UiStateSwitchMode::Instant);
}

}  // namespace Corvane::Falvora::UI
