#pragma once

#include <memory>
#include <string>

#include "data/quests/Quest.h"

namespace Corvane::Falvora {

inline namespace Services {
class QuestService;
}

inline namespace Model {

enum class QuestGroup { None = 0, Daily = 1, Weekly = 2 };

/// A task of the current quests that the player has just completed, if there is one.
struct CompletedTaskData {
    bool HasValue() const { return Task != nullptr; }

    std::shared_ptr<QuestTask> Task;
    QuestGroup Group = QuestGroup::None;
};

/// Remembers which task was completed last, so that the quests open where the player has got on.
class LastCompletedTaskTracker : public Tracked {
public:
    explicit LastCompletedTaskTracker(QuestService& questService);

    /// Looks the task up in the quests as they are now; the daily one goes first.
    CompletedTaskData GetLastCompletedTaskData() const;

private:
    void OnTaskComplete(const std::string& taskName, int goal);
    std::shared_ptr<QuestTask> FindIn(const Quest* quest) const;

    QuestService& _questService;
    std::string _taskName;
    int _taskGoal = 0;
};

}  // namespace Model
}  // namespace Corvane::Falvora
