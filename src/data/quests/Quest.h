#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/rewards/Reward.h"

namespace Corvane::Falvora::Model {

enum class TaskStatus { Available = 0, Completed = 1, RewardReceived = 2 };
enum class QuestRewardStatus { Available = 0, Completed = 1, RewardReceived = 2 };

/// Tasks travel by these names, which the server lists in its own QuestTask::Kinds.
enum class TaskType {
    Unknown = -1,  // the server knows more than this client
    EnterGame = 0,
    GetSessionReward = 1,
    PlayMatch = 2,
    WinMatch = 3,
    KillQuest = 4,
    KillStreakQuest = 5,
    DestroyMothership = 6,
    BuyBank = 7,
    WatchAdds = 8,
    UpgradePlanes = 9,
    UpgradeCannon = 10,
    UpgradeMissile = 11,
    OpenStandartChest = 12,
    OpenLegendaryChest = 13,
    OpenPremiumChest = 14,
    EnterPlayMatch = 15
};

/// A step on the way through a quest, with what it gives.
struct QuestReward {
    static void Describe(JsonRecord<QuestReward>& json);

    QuestRewardStatus Status = QuestRewardStatus::Available;
    RewardList Rewards;
};

struct QuestTask {
    static void Describe(JsonRecord<QuestTask>& json);

    TaskType Type() const;
    /// Where it stands in a list: what can be claimed first, what was claimed last.
    int StatusOrder() const;
    /// 1 when the goal is reached; 0 without a goal.
    float Progress() const { return Goal ? float(Counter) / float(Goal) : 0; }

    int Key = 0;
    std::string Name;
    int Goal = 0;
    RewardList Rewards;
    int Counter = 0;
    int Score = 0;  // what it adds to the quest's progress once claimed
    TaskStatus Status = TaskStatus::Available;
};

/// Tasks for a limited time. Claimed tasks bring the player from one of the quest's rewards to the next.
class Quest {
public:
    using TaskList = std::vector<std::shared_ptr<QuestTask>>;

    Quest();
    static void Describe(JsonRecord<Quest>& json);

    const TaskList& Tasks() const { return _questTasks; }
    /// Sorts them, too.
    void SetTasks(TaskList tasks);

    /// Negative once it should have been reset.
    int64_t SecondsToResetRealtime() const;
    /// Some task is completed, but not claimed.
    bool HasReward() const;
    /// Some step is.
    bool HasChest() const;
    int QuestProgress() const;

    int Key = 0;
    std::string Name;
    int Score = 0;
    int64_t SecondsToReset = 0;  // as it was when the quest arrived
    std::vector<std::shared_ptr<QuestReward>> QuestRewards;

private:
    TaskList _questTasks;
    int64_t _creationTimestamp;
};

struct TaskCompleteInfo {
    static void Describe(JsonRecord<TaskCompleteInfo>& json);

    std::string Name;  // of the task's type
    int Goal = 0;
};

}  // namespace Corvane::Falvora::Model
