#include "data/quests/Quest.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "core/ServerUtcTime.h"
#include "core/extensions/NumberExtensions.h"
#include "engine/base/EnumNames.h"

namespace Corvane::Falvora::Model {

void QuestReward::Describe(JsonRecord<QuestReward>& json) {
    json.Field<&QuestReward::Status>("status");
    json.Field<&QuestReward::Rewards>("reward");
}

void QuestTask::Describe(JsonRecord<QuestTask>& json) {
    json.Field<&QuestTask::Key>("key");
    json.Field<&QuestTask::Name>("name");
    json.Field<&QuestTask::Goal>("goal");
    json.Field<&QuestTask::Rewards>("rewards");
    json.Field<&QuestTask::Counter>("counter");
    json.Field<&QuestTask::Score>("score");
    json.Field<&QuestTask::Status>("status");
}

void Quest::Describe(JsonRecord<Quest>& json) {
    json.Field<&Quest::Key>("key");
    json.Field<&Quest::Name>("name");
    json.Field<&Quest::Score>("score");
    json.Field<&Quest::SecondsToReset>("seconds_to_reset");
    json.Field<&Quest::QuestRewards>("rewards");
    json.Field<&Quest::SetTasks>("tasks");
}

void TaskCompleteInfo::Describe(JsonRecord<TaskCompleteInfo>& json) {
    json.Field<&TaskCompleteInfo::Name>("name");
    json.Field<&TaskCompleteInfo::Goal>("goal");
}

TaskType QuestTask::Type() const {
    return EnumFromText<TaskType>(Name).value_or(TaskType::Unknown);
}

int QuestTask::StatusOrder() const {
    switch (Status) {
        case TaskStatus::Available:
            return 1;
        case TaskStatus::RewardReceived:
            return 2;
        default:
            return 0;
    }
}

Quest::Quest() : _creationTimestamp(ServerUtcTime::Seconds()) {}

void Quest::SetTasks(TaskList tasks) {
    std::ranges::stable_sort(tasks, {}, [](const std::shared_ptr<QuestTask>& task) {
        return std::pair(task->StatusOrder(), -task->Progress());
    });
    _questTasks = std::move(tasks);
}

int64_t Quest::SecondsToResetRealtime() const {
    constexpr int64_t Never = std::numeric_limits<int64_t>::max() / 2;  // leaves room for any time that has passed
    return std::clamp(SecondsToReset, -Never, Never) + _creationTimestamp - ServerUtcTime::Seconds();
}

bool Quest::HasReward() const {
    return std::ranges::any_of(_questTasks, [](auto& task) { return task->Status == TaskStatus::Completed; });
}

bool Quest::HasChest() const {
    return std::ranges::any_of(QuestRewards, [](auto& step) { return step->Status == QuestRewardStatus::Completed; });
}

int Quest::QuestProgress() const {
    int progress = 0;
    for (auto& task : _questTasks) {
        if (task->Status == TaskStatus::RewardReceived) progress = IntExtensions::SaturatedSum(progress, task->Score);
    }
    return progress;
}

}  // namespace Corvane::Falvora::Model
