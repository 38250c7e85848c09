#pragma once

#include <string>

#include "data/quests/Quest.h"

/// What the player reads of a quest's task: "Shoot down 3 aircraft".
namespace Corvane::Falvora::UI::QuestsMethods {

/// Empty if there is no text for it.
std::string GetTaskText(const std::string& name, int goal);
inline std::string GetTaskText(const QuestTask& task) {
    return GetTaskText(task.Name, task.Goal);
}

/// The word behind the count, in the form that the number asks for.
std::string GetCountLocalize(int count, const std::string& taskName);
/// Many languages have three: 3 after 1 and 21, 2 after 2 to 4 and 22 to 24, 1 after all others.
int GetDeclension(int number);

}  // namespace Corvane::Falvora::UI::QuestsMethods
