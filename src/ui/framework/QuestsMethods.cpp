#include "ui/framework/QuestsMethods.h"

#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::UI::QuestsMethods {

std::string GetTaskText(const std::string& name, int goal) {
    const std::string* text = Localization::Current().Find("Quests/" + name);
    if (!text) return {};
    bool hasCountWord = text->find("{1}") != std::string::npos;
    return hasCountWord ? FormatText(*text, goal, GetCountLocalize(goal, name)) : FormatText(*text, goal);
}

std::string GetCountLocalize(int count, const std::string& taskName) {
    std::string form = std::to_string(GetDeclension(count));
    bool countsItems = taskName.find("Reward") != std::string::npos || taskName.find("Add") != std::string::npos;
    if (countsItems) return Translate("Quests/RewardCount" + form);
    const std::string* own = Localization::Current().Find("Quests/" + taskName + form);
    return own ? *own : Translate("Quests/Count" + form);
}

int GetDeclension(int number) {
    int ofHundred = number % 100, ofTen = number % 10;
    if (ofHundred >= 11 && ofHundred <= 19) return 1;
    if (ofTen == 1) return 3;
    return ofTen >= 2 && ofTen <= 4 ? 2 : 1;
}

}  // namespace Corvane::Falvora::UI::QuestsMethods
