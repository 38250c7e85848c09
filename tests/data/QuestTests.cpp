#include "data/quests/Quest.h"

#include <gtest/gtest.h>

#include "core/ServerUtcTime.h"
#include "core/json/JsonMappingExtension.h"
#include "data/StaticGameData.h"
#include "data/rewards/UserSessionReward.h"
#include "tests/TestWorld.h"

namespace Corvane::Falvora {

TEST(Quest, ShowsWhatCanBeClaimedFirst) {
    TestWorld world;
    std::string tasks;
    int key = 0;
    for (auto [status, counter, goal] :
         {std::array{0, 3, 10}, {2, 5, 5}, {0, 0, 0}, {1, 2, 2}, {0, 9, 10}, {0, 3, 10}}) {
        tasks += (key ? "," : "") +
                 FormatText(R"({"key":{0},"name":"WinMatch","status":{1},"counter":{2},"goal":{3},"score":7,)", key,
                            status, counter, goal) +
                 R"("rewards":[]})";
        key++;
    }
    auto quest = JsonMappingExtension::Deserialize<Quest>(
        R"({"key":1,"name":"Daily","score":0,"seconds_to_reset":3600,"rewards":[],"tasks":[)" + tasks + "]}");
    std::vector<int> order;
    for (auto& task : quest.Tasks()) order.push_back(task->Key);
    EXPECT_EQ(order, (std::vector{3, 4, 0, 5, 2, 1}));
    EXPECT_EQ(quest.Tasks()[0]->Type(), TaskType::WinMatch);
    quest.Tasks()[0]->Name = "winmatch";
    EXPECT_EQ(quest.Tasks()[0]->Type(), TaskType::Unknown);
    EXPECT_TRUE(quest.HasReward());
    EXPECT_EQ(quest.QuestProgress(), 7);
    quest.Tasks()[0]->Status = TaskStatus::RewardReceived;
    EXPECT_FALSE(quest.HasReward());
    quest.QuestRewards = {std::make_shared<QuestReward>(QuestReward{QuestRewardStatus::Completed, {}})};
    EXPECT_TRUE(quest.HasChest() && !quest.HasReward());
    world.Frame(60);
    EXPECT_EQ(quest.SecondsToResetRealtime(), 3540);
}

TEST(SessionReward, BecomesReadyWhileTimePasses) {
    TestWorld world;
    StaticGameData data;
    data.SessionRewards.resize(2);
    for (int duration : {300, 900}) {
        auto step = std::make_shared<SessionReward>();
        step->Duration = duration;
        data.SessionRewards[0].SessionRewards.push_back(step);
    }
    auto& steps = data.SessionRewards[0].SessionRewards;
    UserSessionReward progress;
    progress.SecondsPassed = 850;
    progress.SessionStartedTime = ServerUtcTime::Seconds();
    EXPECT_EQ(progress.GetCurrentSessionReward(data), steps[0]);
    EXPECT_TRUE(steps[0]->CheckReadiness(progress));
    progress.RewardsReceived = {0};
    EXPECT_EQ(progress.GetCurrentSessionReward(data), steps[1]);
    EXPECT_FALSE(steps[1]->CheckReadiness(progress));
    world.Frame(50);
    EXPECT_TRUE(steps[1]->CheckReadiness(progress));
    progress.RewardsReceived = {0, 1};
    EXPECT_EQ(progress.GetCurrentSessionReward(data), nullptr);
    progress.RewardKey = 9;
    progress.RewardsReceived.clear();
    EXPECT_EQ(progress.GetCurrentSessionReward(data), nullptr);
}

}  // namespace Corvane::Falvora
