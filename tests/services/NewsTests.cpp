#include "data/DynamicServer.h"
#include "services/news/NotificationBoardService.h"
#include "tests/services/MetaGameTest.h"

namespace Corvane::Falvora {

using NewsTest = MetaGameTest;

TEST_F(NewsTest, TheBoardKeepsCountOfWhatIsNew) {
    struct Popups : IPopups {
        void Show(UiPanel, const std::string& header, const std::string&, Callback<>, Callback<>, const std::string&,
                  bool) override {
            shown += header;
        }
        std::string shown;
    } popups;
    context.AddInstance<IPopups>(popups);
    auto& news = Get<NotificationBoardService>();
    Say("NewsStatusBoard", R"({"total":3,"unread":2,"not_taken":1})");
    Say("NewsPage", R"({"items":[{"key":1,"title":"Old","created_at":10,"status":1},
                                 {"key":2,"title":"New","created_at":30,"has_rewards":true,"status":0}]})");
    Say("ForceNewsNotification", R"([{"key":3,"title":"Now","created_at":20,"status":0,"text":"Read me"}])");
    auto ids = [&] {
        std::vector<int> list;
        for (auto& entry : news.Entries()) list.push_back(entry->Id);
        return list;
    };
    EXPECT_EQ(ids(), (std::vector{2, 3, 1}));
    EXPECT_EQ(news.ForcedNotification()->Title, "Now");

    auto entry = news.Entries()[0];
    EXPECT_TRUE(entry->IsPartial());
    news.LoadFullNotification(2);
    const std::string read = R"({"key":2,"title":"New","created_at":30,"has_rewards":true,"status":1)";
    Say("GetAndMarkAsRead", read + R"(,"text":"Take it"})");
    Say("NewsPage", R"({"items":[)" + read + "}]}");
    EXPECT_EQ(entry->Content, "Take it") << "pages bring no texts";
    EXPECT_EQ(news.Entries()[0], entry);
    EXPECT_EQ(news.UnreadMessages(), 1);

    news.Remove(entry);
    EXPECT_EQ(popups.shown, "Unable to remove");
    EXPECT_EQ(ids(), (std::vector{3, 1})) << "until the next page";
    for (int i = 0; i < 2; i++) news.MarkAsRead(3);
    EXPECT_EQ(news.UnreadMessages(), 0) << "never below";
    news.TakeReward(3);
    EXPECT_EQ(news.UntakenRewards(), 0);
    news.RemoveAllRedundant();
    EXPECT_TRUE(news.Entries().empty());
    Say("NewsPage", R"({"items":[{"key":1,"title":"Old","created_at":10,"status":1}]})");
    EXPECT_TRUE(news.Entries().empty()) << "a page that was on its way brings nothing back";
    EXPECT_FALSE(news.HasForcedNotification());
    news.LoadFullNotification(1);  // and the server isn't asked for what it no longer has
    const std::string page = R"({"controller":"NewsPage","params":{"per_page":100,"page":1}})";
    EXPECT_EQ(Commands(),
              (std::vector<std::string>{R"({"controller":"NewsGetAndMarkAsRead","params":{"news_key":2}})", page,
                                        R"({"controller":"NewsMarkAsRead","params":{"news_key":3}})",
                                        R"({"controller":"NewsMarkAsRead","params":{"news_key":3}})",
                                        R"({"controller":"NewsReward","params":{"news_key":3}})",
                                        R"({"controller":"NewsBulkRemove","params":{"news_keys":[3,1]}})", page}));
}

TEST_F(NewsTest, ARewardThatIsTakenCountsOnce) {
    auto& news = Get<NotificationBoardService>();
    const std::string entry = R"({"key":1,"title":"Gift","created_at":10,"has_rewards":true,"text":"","status":)";
    Say("NewsStatusBoard", R"({"total":2,"unread":0,"not_taken":2})");
    Say("GetAndMarkAsRead", entry + "1}");
    news.TakeReward(1);
    EXPECT_EQ(news.UntakenRewards(), 1);
    Say("GetAndMarkAsRead", entry + "2}");
    EXPECT_EQ(news.UntakenRewards(), 1);
}

TEST_F(NewsTest, ARewardIsAskedForAgainOnlyIfItMayNotCome) {
    auto& news = Get<NotificationBoardService>();
    Say("GetAndMarkAsRead", R"({"key":1,"title":"Gift","created_at":10,"has_rewards":true,"text":"","status":1})");
    Commands();
    const auto ask = [&] {
        news.TakeReward(1);
        news.TakeReward(1);
        return Commands().size();
    };
    EXPECT_EQ(ask(), 1u);
    EXPECT_EQ(ask(), 0u);
    channel.OnError(VessikError::QuestRewardError, "");
    EXPECT_EQ(ask(), 1u);
    channel.OnSignedIn();
    EXPECT_EQ(ask(), 1u) << "the last answer may be lost";
}

TEST_F(NewsTest, UrgentNewsWhoseRewardCameAsTheLineBrokeDontOfferItOnceMore) {
    auto& news = Get<NotificationBoardService>();
    const std::string entry = R"({"key":1,"title":"Gift","created_at":10,"has_rewards":true,"status":)";
    Say("ForceNewsNotification", "[" + entry + R"(0,"text":""}])");
    news.TakeReward(1);
    news.LoadFullNotification(1);
    Commands();
    channel.OnSignedIn();
    ASSERT_EQ(Commands().size(), 1u);
    Say("NewsPage", R"({"items":[)" + entry + "2}]}");
    EXPECT_TRUE(news.ForcedNotification()->RewardTaken());
}

TEST_F(NewsTest, ANewConnectionIsAskedForTheListAndTheOpenEntrySinceTheirAnswersMayBeLost) {
    auto& news = Get<NotificationBoardService>();
    channel.OnSignedIn();
    EXPECT_TRUE(Commands().empty()) << "he hasn't been here";
    news.RequestEntryList();
    Commands();
    channel.OnSignedIn();
    EXPECT_EQ(Commands().size(), 1u) << "or the page would stay empty";
    const std::string page = R"({"items":[{"key":1,"title":"Old","created_at":10,"status":1},
                                          {"key":2,"title":"Next","created_at":5,"status":0}]})";
    Say("NewsPage", page);
    news.Remove(news.Entries()[0]);
    news.LoadFullNotification(2);
    Commands();
    channel.OnSignedIn();
    Say("NewsPage", page);
    EXPECT_EQ(news.Entries().size(), 2u) << "the server has never heard that one is removed";
    EXPECT_EQ(Commands(),
              (std::vector<std::string>{R"({"controller":"NewsPage","params":{"per_page":100,"page":1}})",
                                        R"({"controller":"NewsGetAndMarkAsRead","params":{"news_key":2}})"}));
}

}  // namespace Corvane::Falvora
