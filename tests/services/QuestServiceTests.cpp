#include "data/DynamicServer.h"
#include "services/quests/QuestService.h"
#include "tests/services/MetaGameTest.h"

namespace Corvane::Falvora {

using QuestServiceTest = MetaGameTest;

TEST_F(QuestServiceTest, FollowsTheQuestsAndTellsWhatWasCompletedLast) {
    auto& quests = Get<QuestService>();
    SignIn();
    auto quest = [](int key, const char* name) {
        return FormatText(R"({{"key":{0},"name":"{1}","score":0,"seconds_to_reset":60,"rewards":[],"tasks":[)", key,
                          name) +
               R"({"key":1,"name":"KillQuest","goal":5,"rewards":[],"counter":0,"score":1,"status":0}]})";
    };
    Say("Quests",
        R"({"quests":[)" + quest(3, "Weekly") + "," + quest(4, "Daily Weekly") + "," + quest(5, "Daily") + "]}");
    EXPECT_EQ(quests.DailyQuest()->Key, 4);
    EXPECT_EQ(quests.WeeklyQuest()->Key, 3);
    EXPECT_FALSE(quests.CheckRewards());
    EXPECT_FALSE(quests.LastCompletedTaskTracker().GetLastCompletedTaskData().HasValue());

    struct Case {
        const char* task;
        bool isBattleTask;
    };
    for (Case each : {Case{"BuyBank", false}, {"NoSuchTask", false}, {"EnterPlayMatch", true}, {"KillQuest", true}}) {
        Say("TaskComplete", FormatText(R"({{"name":"{0}","goal":5})", each.task));
        EXPECT_EQ(quests.IsBattleTaskComplete(), each.isBattleTask) << each.task;
        EXPECT_EQ(Commands(), std::vector<std::string>{R"({"controller":"QuestsGet"})"});
    }
    auto last = quests.LastCompletedTaskTracker().GetLastCompletedTaskData();
    EXPECT_EQ(last.Group, QuestGroup::Daily);
    EXPECT_EQ(last.Task, quests.DailyQuest()->Tasks().at(0));

    LogCapture log;
    quests.GetChestReward(5, 2);
    EXPECT_TRUE(platform.record.Has("quest_completed key=5 name=Daily timer=60 task=2"));
    quests.GetChestReward(6, 0);
    EXPECT_TRUE(log.Has(LogLevel::Error, "No quest found with key 6"));
    EXPECT_EQ(Commands(),
              (std::vector<std::string>{R"({"controller":"QuestsReward","params":{"quest_key":5,"reward_idx":2}})",
                                        R"({"controller":"QuestsReward","params":{"quest_key":6,"reward_idx":0}})"}));
}

}  // namespace Corvane::Falvora
