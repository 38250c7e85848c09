#include <fstream>

#include "data/ParameterIdMethods.h"
#include "engine/keeping/Localization.h"
#include "tests/TemporaryFolder.h"
#include "ui/framework/QuestsMethods.h"

namespace Corvane::Falvora {
namespace {

TEST(QuestTexts, CountWordsTakeTheFormThatTheNumberAsksFor) {
    for (auto [number, form] : {std::pair{0, 1},
                                {1, 3},
                                {2, 2},
                                {4, 2},
                                {5, 1},
                                {11, 1},
                                {12, 1},
                                {19, 1},
                                {21, 3},
                                {22, 2},
                                {101, 3},
                                {104, 2},
                                {111, 1},
                                {112, 1}})
        EXPECT_EQ(QuestsMethods::GetDeclension(number), form) << number;
}

TEST_F(FolderTest, QuestTextsFindTheirWords) {
    std::ofstream(folder / "en.txt")
        << "Quests/KillQuest = Down {0} {1}\nQuests/KillQuest2 = jets\n"
           "Quests/WatchAdds = See {0} {1}\nQuests/WatchAdds2 = wrong\nQuests/RewardCount2 = films\n"
           "Quests/PlayMatch = Play {0} {1}\nQuests/Count1 = times\nQuests/EnterGame = Come {2}\n";
    Localization texts(folder);
    EXPECT_EQ(QuestsMethods::GetTaskText("KillQuest", 3), "Down 3 jets");
    EXPECT_EQ(QuestsMethods::GetTaskText("WatchAdds", 22), "See 22 films");
    EXPECT_EQ(QuestsMethods::GetTaskText("PlayMatch", 5), "Play 5 times");
    EXPECT_EQ(QuestsMethods::GetTaskText("EnterGame", 1), "Come {2}") << "a translator's slip";
    EXPECT_EQ(QuestsMethods::GetTaskText("Unknown", 1), "");
}

TEST(GameTexts, NameEveryTaskAndStatistic) {
    Localization texts("assets/texts");
    for (TaskType task : EnumValues<TaskType>())
        if (task != TaskType::Unknown)
            EXPECT_NE(QuestsMethods::GetTaskText(EnumToText(task), 2), "") << EnumToText(task);
    for (ParameterId id : EnumValues<ParameterId>()) {
        if (!ParameterIdMethods::IsUIShowable(id) || id == ParameterId::EMPTY || id == ParameterId::Undefined) continue;
        EXPECT_TRUE(texts.Find("Stat_" + EnumToText(id))) << EnumToText(id);
    }
    EXPECT_EQ(ParameterIdMethods::GetLocalizedName(ParameterId::EMPTY), "EMPTY");
    EXPECT_EQ(ParameterIdMethods::GetLocalizedName(ParameterId::Speed, WeaponType::Heavy), "HeavySpeed");
    EXPECT_EQ(ParameterIdMethods::GetLocalizedPostfix(ParameterId::Speed), "km/h");
    EXPECT_EQ(ParameterIdMethods::GetLocalizedPostfix(ParameterId::Fuel), "");
}

}  // namespace
}  // namespace Corvane::Falvora
