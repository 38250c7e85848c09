#include "core/settings/ControlSettings.h"
#include "core/settings/PlayerPreferences.h"
#include "data/StartProfileFixer.h"
#include "services/application/AbTestsService.h"
#include "services/application/RateUsUtility.h"
#include "tests/data/GameServerTest.h"

namespace Corvane::Falvora {

namespace {

struct TutorialStandIn : ITutorialProgress {
    void ValidateTutorialProgress() override { ++validations; }
    bool IsTutorialCompleted() const override { return isCompleted; }
    int validations = 0;
    bool isCompleted = false;
};

class PlayerServicesTest : public GameServerTest {
protected:
    /// A profile with so many aircraft, all equipped at the same place.
    void SayAircraft(int count, int equippedAt, bool hasKit = true) {
        Json items = Json::Parse(ProfileMessage())["items"], chosen = Json::Array(), aircraft = items[1];
        if (hasKit) chosen.Add(items[0]);
        for (int i = 0; i < count; ++i) chosen.Add(aircraft.Set("id", 10 + i).Set("equipped_in", equippedAt));
        Say("UpdateProfile", ProfileMessage({{"items", chosen}}));
        profile.Initialize();
        Commands();
    }
    static Json Experiments(const char* name, const char* group) {
        return Json::Array({Json::Object({{"name", name}, {"group", group}})});
    }
};

}  // namespace

TEST_F(PlayerServicesTest, ASingleAircraftIsEquippedBeforeTheGameBegins) {
    TutorialStandIn tutorial;
    StartProfileFixer fixer;
    fixer.Init(profile, server, &tutorial);
    SayAircraft(1, 0);
    fixer.Initialize();
    EXPECT_EQ(tutorial.validations, 1);
    EXPECT_FALSE(fixer.Initialized());
    EXPECT_EQ(Commands(),
              std::vector<std::string>{
                  R"({"controller":"UserItemSlotSet","params":{"item_id":5,"slot_idx":0,"item_set_id":10}})"});
    server.OnItemUpdated(std::make_shared<RawProfileItemData>());
    EXPECT_TRUE(fixer.Initialized());
}

TEST_F(PlayerServicesTest, NothingIsRepairedWhereNothingIsBroken) {
    struct Case {
        int count, equippedAt;
        bool hasKit;
    };
    for (Case one : {Case{1, 0, false}, Case{1, 5, true}, Case{2, 0, true}}) {
        SayAircraft(one.count, one.equippedAt, one.hasKit);
        StartProfileFixer fixer;
        fixer.Init(profile, server, nullptr);
        fixer.Initialize();
        EXPECT_TRUE(fixer.Initialized());
        EXPECT_TRUE(Commands().empty());
    }
}

TEST_F(PlayerServicesTest, ExperimentsChooseTheControlsOfWhoIsLearning) {
    auto controlType = [] { return ControlSettings::GetSettingValue(ControlSettingType::ControlType); };
    TutorialStandIn tutorial;
    AbTestsService tests(profile);
    tests.Init(&tutorial);
    EXPECT_TRUE(tests.UseSuperCasualControls());

    Json groupA = Experiments("control_types", "A");
    profile.Initialize();
    Say("UpdateProfile", ProfileMessage({{"tutorial_step", 0}, {"experiments", groupA}}));
    EXPECT_EQ(controlType(), 0) << "he hasn't begun";
    ControlSettings::Override(ControlSettingType::ControlType, 0.0f);
    Say("UpdateProfile", ProfileMessage({{"tutorial_step", 3}, {"experiments", groupA}}));
    EXPECT_EQ(controlType(), 0) << "not in the midst of his first battle";
    ControlSettings::Override(ControlSettingType::ControlType, std::nullopt);
    EXPECT_EQ(controlType(), 1);
    ControlSettings::SaveSettingValue(ControlSettingType::ControlType, 0);
    Say("UpdateProfile", ProfileMessage({{"tutorial_step", 4}, {"experiments", groupA}}));
    EXPECT_EQ(controlType(), 0) << "his own choice stays";

    Say("UpdateProfile", ProfileMessage({{"experiments", Experiments("arcade_control_type", "A")}}));
    EXPECT_FALSE(tests.UseSuperCasualControls());
    Say("UpdateProfile", ProfileMessage({{"experiments", Experiments("arcade_control_type", "B")}}));
    EXPECT_TRUE(tests.UseSuperCasualControls());
}

TEST_F(PlayerServicesTest, WhoHasLearntToFlyKeepsHisControls) {
    // In the order of the context: the tutorial is made for `Init`, and learns from the profile how far the player is.
    AbTestsService tests(profile);
    TutorialStandIn tutorial;
    profile.OnUpdated.Subscribe(&tests, [&] { tutorial.isCompleted = true; });
    tests.Init(&tutorial);

    profile.Initialize();
    Say("UpdateProfile", ProfileMessage({{"tutorial_step", 9}, {"experiments", Experiments("control_types", "A")}}));
    EXPECT_EQ(ControlSettings::GetSettingValue(ControlSettingType::ControlType), 0);
}

TEST_F(PlayerServicesTest, AVictorIsAskedForStarsEveryThreeDaysUntilHeGivesThem) {
    EXPECT_FALSE(RateUsUtility::ShouldShowRateUs(profile)) << "he has won nothing";
    SignIn();
    EXPECT_TRUE(RateUsUtility::ShouldShowRateUs(profile));
    profile.IsOfferShown = true;
    EXPECT_FALSE(RateUsUtility::ShouldShowRateUs(profile));
    profile.IsOfferShown = false;

    DateTime shown = DateTime::FromUnixTicks(Time::UnixTicks()).ToLocal();
    world.preferences.SetString(PlayerPreferences::RATE_US_TIMESTAMP, std::to_string(shown.ToBinary()));
    world.Frame(71 * 3600);
    EXPECT_FALSE(RateUsUtility::ShouldShowRateUs(profile));
    world.Frame(3600);
    EXPECT_TRUE(RateUsUtility::ShouldShowRateUs(profile));
    world.preferences.SetInt(PlayerPreferences::RATE_US_STAMP, 4);
    EXPECT_FALSE(RateUsUtility::ShouldShowRateUs(profile));
}

}  // namespace Corvane::Falvora
