#include "services/quests/LastCompletedTaskTracker.h"

#include "services/quests/QuestService.h"

namespace Corvane::Falvora::Model {

LastCompletedTaskTracker::LastCompletedTaskTracker(QuestService& questService) : _questService(questService) {
    _questService.OnTaskComplete.Subscribe(this, &LastCompletedTaskTracker::OnTaskComplete);
}

void LastCompletedTaskTracker::OnTaskComplete(const std::string& taskName, int goal) {
    _taskName = taskName;
    _taskGoal = goal;
}

CompletedTaskData LastCompletedTaskTracker::GetLastCompletedTaskData() const {
    if (auto task = FindIn(_questService.DailyQuest().get())) return {task, QuestGroup::Daily};
    if (auto task = FindIn(_questService.WeeklyQuest().get())) return {task, QuestGroup::Weekly};
    return {};
}

std::shared_ptr<QuestTask> LastCompletedTaskTracker::FindIn(const Quest* quest) const {
    if (!quest || _taskName.empty()) return nullptr;
    for (auto& task : quest->Tasks()) {
        if (task->Name == _taskName && task->Goal == _taskGoal) return task;
    }
    return nullptr;
}

}  // namespace Corvane::Falvora::Model
