#include "services/quests/QuestService.h"

#include <algorithm>

#include "data/DynamicServer.h"
#include "engine/base/Log.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Services {

QuestService::QuestService(DynamicServer& server, AnalyticsService& analytics)
    : _server(server), _analytics(analytics) {
    _server.OnQuestsUpdated.Subscribe(this, &QuestService::UpdateQuests);
    _server.OnInitialized.Subscribe(this, &QuestService::RequestQuests);
    _server.OnQuestTaskComplete.Subscribe(this, &QuestService::HandleTaskComplete);
    _server.OnError.Subscribe(this, &QuestService::HandleError);
}

QuestService::QuestRef QuestService::GetQuest(int key) const {
    auto quest = std::ranges::find(_userQuests, key, [](const QuestRef& each) { return each->Key; });
    return quest == _userQuests.end() ? nullptr : *quest;
}

bool QuestService::CheckRewards() const {
    return std::ranges::any_of(_userQuests, [](auto& quest) { return quest->HasReward() || quest->HasChest(); });
}

void QuestService::RequestQuests() {
    _server.SendQuestsRequest();
    _isBattleTaskComplete = false;
}

void QuestService::GetTaskReward(int taskKey) {
    const auto noteTask = [this, taskKey](Outcome outcome) {
        if (outcome == Outcome::Answered) _claimedTasks.insert(taskKey);
    };
    _server.GetQuestTaskReward(taskKey, NoteClaim({this, noteTask}));
}

bool QuestService::IsTaskClaimed(int taskKey) const {
    return _server.IsClaimingQuestTask(taskKey) || _claimedTasks.contains(taskKey);
}

bool QuestService::IsTaskRewarded(int taskKey) const {
    return std::ranges::any_of(_userQuests, [taskKey](const QuestRef& quest) {
        return std::ranges::any_of(quest->Tasks(), [taskKey](auto& task) {
            return task->Key == taskKey && task->Status == TaskStatus::RewardReceived;
        });
    });
}

OutcomeHandler QuestService::NoteClaim(OutcomeHandler onOutcome) {
    return {this, [this, onOutcome](Outcome outcome) {
                _isOutOfDate |= outcome == Outcome::Answered;
                onOutcome(outcome);
            }};
}

void QuestService::GetChestReward(int questKey, int rewardIndex, OutcomeHandler onOutcome) {
    if (QuestRef quest = GetQuest(questKey)) {
        _analytics.LogQuestTaskCompleted(questKey, quest->Name, quest->SecondsToResetRealtime(), rewardIndex);
    } else {
        Log::Error("No quest found with key " + std::to_string(questKey));
    }
    _server.OpenQuestChest(questKey, rewardIndex, NoteClaim(onOutcome));
}

bool QuestService::CheckIsBattleTask(const std::string& taskName) {
    using enum TaskType;
    switch (EnumFromText<TaskType>(taskName).value_or(Unknown)) {
        case PlayMatch:
        case WinMatch:
        case KillQuest:
        case KillStreakQuest:
        case DestroyMothership:
        case EnterPlayMatch:
            return true;
        case EnterGame:
        case GetSessionReward:
        case BuyBank:
        case WatchAdds:
        case UpgradePlanes:
        case UpgradeCannon:
        case UpgradeMissile:
        case OpenStandartChest:
        case OpenLegendaryChest:
        case OpenPremiumChest:
        case Unknown:
            return false;
    }
    return false;
}

void QuestService::UpdateQuests(const std::vector<QuestRef>& quests) {
    _userQuests = quests;
    _isOutOfDate = false;
    _claimedTasks.clear();
    _dailyQuest = FindByName(DAILY_QUEST_NAME);
    _weeklyQuest = FindByName(WEEKLY_QUEST_NAME);
    OnQuestUpdate();
}

void QuestService::HandleTaskComplete(const std::string& taskName, int goal) {
    OnTaskComplete(taskName, goal);
    RequestQuests();
    if (CheckIsBattleTask(taskName)) _isBattleTaskComplete = true;
}

/// The list is out of date: the reward may be his already, if only the answer to an earlier claim was lost.
void QuestService::HandleError(VessikError code, const std::string&) {
    if (code == VessikError::QuestRewardError) RequestQuests();
}

QuestService::QuestRef QuestService::FindByName(std::string_view part) const {
    auto quest = std::ranges::find_if(
        _userQuests, [part](const QuestRef& each) { return each->Name.find(part) != std::string::npos; });
    return quest == _userQuests.end() ? nullptr : *quest;
}

}  // namespace Corvane::Falvora::Services
