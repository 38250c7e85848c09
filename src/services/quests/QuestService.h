#pragma once

#include <set>

#include "net/Outcome.h"
#include "net/VessikError.h"
#include "services/quests/LastCompletedTaskTracker.h"

namespace Corvane::Falvora::Services {

class AnalyticsService;
class DynamicServer;

/// The player's quests as the server last told them. They are asked for again whenever a task is completed.
class QuestService : public Tracked {
public:
    using QuestRef = std::shared_ptr<Quest>;

    static constexpr std::string_view DAILY_QUEST_NAME = "Daily";
    static constexpr std::string_view WEEKLY_QUEST_NAME = "Weekly";

    QuestService(DynamicServer& server, AnalyticsService& analytics);

    /// None while there is no such quest.
    const QuestRef& DailyQuest() const { return _dailyQuest; }
    const QuestRef& WeeklyQuest() const { return _weeklyQuest; }
    QuestRef GetQuest(int key) const;
    /// Some task or chest waits to be claimed.
    bool CheckRewards() const;

    /// The answer comes with `OnQuestUpdate`.
    void RequestQuests();
    void GetTaskReward(int taskKey);
    /// Its reward is asked for, or his already, though the list that came last may still offer it.
    bool IsTaskClaimed(int taskKey) const;
    /// The list that came last tells that he has its reward.
    bool IsTaskRewarded(int taskKey) const;
    void GetChestReward(int questKey, int rewardIndex, OutcomeHandler onOutcome = {});

    /// One of the tasks that are completed in battles. Unknown tasks are none.
    static bool CheckIsBattleTask(const std::string& taskName);
    /// Such a task was completed since the quests were last asked for.
    bool IsBattleTaskComplete() const { return _isBattleTaskComplete; }
    /// A reward has been claimed since the list of quests came.
    bool IsOutOfDate() const { return _isOutOfDate; }
    const Model::LastCompletedTaskTracker& LastCompletedTaskTracker() const { return _lastCompletedTaskTracker; }

    Event<> OnQuestUpdate;
    Event<const std::string&, int> OnTaskComplete;  // name of the task's type, and its goal

private:
    OutcomeHandler NoteClaim(OutcomeHandler onOutcome);
    void UpdateQuests(const std::vector<QuestRef>& quests);
    void HandleTaskComplete(const std::string& taskName, int goal);
    void HandleError(VessikError code, const std::string&);
    QuestRef FindByName(std::string_view part) const;

    DynamicServer& _server;
    AnalyticsService& _analytics;
    std::vector<QuestRef> _userQuests;
    QuestRef _dailyQuest, _weeklyQuest;
    bool _isBattleTaskComplete = false, _isOutOfDate = false;
    std::set<int> _claimedTasks;  // since the list came
    Model::LastCompletedTaskTracker _lastCompletedTaskTracker{*this};
};

}  // namespace Corvane::Falvora::Services
