#include "data/DynamicServer.h"
#include "services/adverts/AdvertisementService.h"
#include "tests/services/MetaGameTest.h"

namespace Corvane::Falvora {

class AdvertisementTest : public MetaGameTest {
protected:
    AdvertisementTest() {
        for (int id : {7, 4, 9}) {
            auto advert = std::make_shared<AdvertisementTemplate>();
            advert->Id = id;
            advert->Target = id == 9 ? AdvertisementTarget::Chests : AdvertisementTarget::Quest;
            advert->TicketPrice = 2;
            advert->MaxViews = 3;
            tables.data.gameData.Advertisements.push_back(advert);
        }
        service.OnAdsFinished.Subscribe(&service, [this](AdvertisementResult result) { results.push_back(result); });
        world.Frames(40);
    }
    std::vector<int> Available(AdvertisementTarget target) {
        std::vector<int> ids;
        for (auto& advert : service.GetAllAvailableTemplateFor(target)) ids.push_back(advert->Id);
        return ids;
    }

    AdvertisementService& Connected() {
        context.Add<AdvertisementService>().Inject<&AdvertisementService::CreatedDependencies>();
        return Get<AdvertisementService>();
    }

    AdvertisementService& service = Connected();
    std::vector<AdvertisementResult> results;
};

TEST_F(AdvertisementTest, TicketsAndViewsDecideWhatIsOffered) {
    EXPECT_TRUE(service.ProviderIsReady());
    EXPECT_FALSE(service.CanShowAdvertisementAt(AdvertisementTarget::Quest)) << "no tickets";
    Say("UpdateAdTickets", "2");
    EXPECT_EQ(Available(AdvertisementTarget::Quest), (std::vector{7, 4}));
    Say("UpdateAds",
        R"({"tickets":2,"ads":[{"key":7,"watched":3,"last_date":0},{"key":4,"watched":2,"last_date":0}]})");
    EXPECT_EQ(Available(AdvertisementTarget::Quest), std::vector{4});
    Say("UpdateAds", R"({"tickets":1,"ads":[]})");
    EXPECT_EQ(Available(AdvertisementTarget::Chests), std::vector<int>());
    EXPECT_EQ(service.TryGetAnyAvailableTemplateFor(AdvertisementTarget::Chests), nullptr);
}

TEST_F(AdvertisementTest, AWatchedVideoIsReportedOnceWhetherItGaveAReward) {
    for (StandInMood mood : {StandInMood::Friendly, StandInMood::Cancels}) {
        platform.adverts.mood = mood;
        Say("UpdateAdTickets", "5");
        results.clear();
        service.ShowAdvertisement(service.AdvertisementsList()[0], std::make_shared<Reward>(RewardType::Chest, 1, 12));
        world.Frames(10);
        EXPECT_FALSE(platform.record.Has("ShowRewarded")) << "the server hasn't agreed yet";
        Say("AdWatch", R"({"key":7})");
        world.Frames(150);
        EXPECT_EQ(results, std::vector{AdvertisementResult::VideoFinished});
        EXPECT_EQ(service.TicketsLeft(), 3);
        EXPECT_EQ(Commands(), (std::vector<std::string>{
                                  R"({"controller":"AdWatch","params":{"key":7}})",
                                  R"({"controller":"AdFinishWatch","params":{"key":7,"reward_type":4,"value":12}})"}));
        EXPECT_EQ(platform.record.Count("action=watched"), 1);
        EXPECT_TRUE(service.ProviderIsReady()) << "the next is loaded";
        platform.record.Clear();
    }
}

TEST_F(AdvertisementTest, GivesUpLoadingAfterSixFailures) {
    Say("UpdateAdTickets", "5");
    auto advert = service.AdvertisementsList()[0];
    platform.adverts.failsToDisplay = true;
    platform.adverts.mood = StandInMood::Fails;
    service.ShowAdvertisement(advert, std::make_shared<Reward>());
    Say("AdWatch", R"({"key":7})");
    platform.record.Clear();
    world.Frames(300);
    EXPECT_EQ(platform.record.Count("action=failed"), 1);
    EXPECT_EQ(platform.record.Count("LoadRewarded"), 6);
    EXPECT_EQ(results.size(), 7u);
    service.ShowAdvertisement(advert, std::make_shared<Reward>());
    EXPECT_TRUE(platform.record.Has("action=not_available"));
}

}  // namespace Corvane::Falvora
