#include "ui/menu/progress/quests/QuestsPanel.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Rect.h"
#include "services/analytics/AnalyticsService.h"
#include "ui/framework/widgets/UITabs.h"
#include "ui/menu/ChestRewardItem.h"
#include "ui/menu/progress/quests/QuestItem.h"
#include "ui/menu/progress/quests/QuestTaskItem.h"

namespace Corvane::Falvora::UI {

void QuestsPanel::Describe(Type<QuestsPanel>& type) {
    using Self = QuestsPanel;
    type.Fields<&Self::_dailyQuest, &Self::_weeklyQuest, &Self::_canvasGroup, &Self::_tabs>();
}

void QuestsPanel::Init(QuestService& questService, AnalyticsService& analytics, RewardsManager& rewardsManager,
                       ITutorialTriggers& tutorialService, IDynamicDataAccessor& server,
                       ICommonNetworkManager& rewards) {
    _questService = &questService;
    _analytics = &analytics;
    _rewardsManager = &rewardsManager;
    _tutorialService = &tutorialService;
    questService.OnQuestUpdate.Subscribe(this, &QuestsPanel::UpdateQuests);
    // The filter must not wait for a reward that never comes, and swallow the next one.
    server.OnError.Subscribe(this, [this](VessikError, const std::string&) { _rewardFilter.SetCurrentState(false); });
    rewards.OnRewardReceived.Subscribe(this, [this](const RewardList&) {  // a task may bring nothing but points
        _rewardFilter.SetCurrentState(false);
    });
}

void QuestsPanel::Show(bool animated) {
    Base::Show(animated);
    _canvasGroup->SetAlpha(0);
    _awaitsFirstList = true;
    _questService->RequestQuests();
    _analytics->LogQuestPanelOpen();
    _rewardsManager->RegisterRewardPopupFilter(_rewardFilter);
    _dailyQuest->ResetClaimAnimationHandler();
    _weeklyQuest->ResetClaimAnimationHandler();
}

void QuestsPanel::Hide(bool animated) {
    _rewardsManager->UnregisterRewardPopupFilter(_rewardFilter);
    _rewardFilter.SetCurrentState(false);  // or it would swallow some other reward at the next visit
    Base::Hide(animated);
}

/// When a quest's time is up, the next one takes its place before the player's eyes.
void QuestsPanel::OnFrame() {
    auto isOver = [](const QuestService::QuestRef& quest) {
        return quest && quest->SecondsToReset > 0 && quest->SecondsToResetRealtime() < 0;
    };
    if (_awaitsRenewal || (!isOver(_questService->DailyQuest()) && !isOver(_questService->WeeklyQuest()))) return;
    _awaitsRenewal = true;
    _questService->RequestQuests();
}

void QuestsPanel::UpdateQuests() {
    _awaitsRenewal = false;
    _dailyQuest->SetupQuest(_questService->DailyQuest(), {this, &QuestsPanel::OnTaskClaimed});
    _weeklyQuest->SetupQuest(_questService->WeeklyQuest(), {this, &QuestsPanel::OnTaskClaimed});
    if (std::exchange(_awaitsFirstList, false)) {
        ChooseTab();
        _dailyQuest->ResetScroll();
        _weeklyQuest->ResetScroll();
    }
    _canvasGroup->SetAlpha(1);

    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::QuestsUpdated, "");
    for (auto& quest : {_dailyQuest, _weeklyQuest}) {
        if (quest->Object().IsActiveSelf() && quest->GetBestCompletedTaskByScore())
            _tutorialService->HandleTutorialTrigger(TutorialTriggerType::HasCompletedQuest, "");
    }
}

/// The one with a completed task; of two, that on which he has got on last.
void QuestsPanel::ChooseTab() {
    bool daily = _questService->DailyQuest() && _questService->DailyQuest()->HasReward();
    bool weekly = _questService->WeeklyQuest() && _questService->WeeklyQuest()->HasReward();
    if (daily && weekly) {
        QuestGroup last = _questService->LastCompletedTaskTracker().GetLastCompletedTaskData().Group;
        daily = last == QuestGroup::Daily;
        weekly = last == QuestGroup::Weekly;
    }
    if (daily || weekly) _tabs->OpenTabByName(daily ? DAILY_TAB_NAME : WEEKLY_TAB_NAME);
}

void QuestsPanel::OnTaskClaimed() {
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::QuestClaimStarted, "");
    _rewardFilter.SetCurrentState(Shown());
}

QuestItem* QuestsPanel::OpenQuest() const {
    if (_weeklyQuest->Object().IsActiveSelf()) return _weeklyQuest.Get();
    return _dailyQuest->Object().IsActiveSelf() ? _dailyQuest.Get() : nullptr;
}

Rect* QuestsPanel::GetCompletedQuestButton() const {
    QuestTaskItem* task = OpenQuest() ? OpenQuest()->GetBestCompletedTaskByScore() : nullptr;
    return task ? task->GetReceiveRewardButton() : nullptr;
}

Rect* QuestsPanel::GetAvailableChestButton() const {
    ChestRewardItem* chest = OpenQuest() ? OpenQuest()->GetFirstAvailableChestItem() : nullptr;
    return chest ? chest->GetButton() : nullptr;
}

}  // namespace Corvane::Falvora::UI
