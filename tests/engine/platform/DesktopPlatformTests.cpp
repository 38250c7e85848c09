#include "engine/platform/DesktopPlatform.h"

#include <gtest/gtest.h>
#include <stdlib.h>

#include "engine/base/Log.h"
#include "tests/TestWorld.h"

namespace Kite {
namespace {

/// Writes down what it is told.
struct Listener : Tracked {
    void Authenticated(bool isSignedIn, const std::string& message) {
        heard += isSignedIn ? "signed in " : "refused: " + message + " ";
    }
    std::string heard;
    std::string Take() { return std::exchange(heard, ""); }
};

struct DesktopPlatformTest : testing::Test {
    DesktopPlatformTest() : platform(world.AddPart<DesktopPlatform>(settings)) {}

    // Members are built in this order: the world makes the platform from the settings, so both
    // must come before it.
    PlatformSettings settings{.applicationId = "test.game",
                              .playerName = "Ann",
                              .currency = "EUR",
                              .otherPrice = 0,
                              .products = {{"gold_1", 99.99f}}};
    TestWorld world;
    DesktopPlatform& platform;
    Listener listener;
};

TEST_F(DesktopPlatformTest, SigningInHasFourOutcomes) {
    IGameServices& services = platform.gameServices;
    services.Configure({.identityToken = true, .email = true, .serverCode = true});
    // Cancels reports false with a message, while Fails still reports success but leaves id, token
    // and code empty, so the callback alone does not prove that there is an account. Silent gives
    // no callback in the frames allowed.
    struct {
        StandInMood mood;
        const char* heard;
        bool hasId;
    } cases[] = {{StandInMood::Friendly, "signed in ", true},
                 {StandInMood::Cancels, "refused: Cancelled by the player ", false},
                 {StandInMood::Fails, "signed in ", false},
                 {StandInMood::Silent, "", false}};
    for (auto& [mood, heard, hasId] : cases) {
        // Clears the account of the case before; otherwise the id from Friendly could still be
        // there when Cancels is checked.
        services.SignOut();
        platform.gameServices.mood = mood;
        services.Authenticate({&listener, &Listener::Authenticated});
        EXPECT_EQ(listener.heard, "") << "never within the call";
        world.Frames(5, 1);
        EXPECT_EQ(listener.Take(), heard);
        EXPECT_EQ(!services.UserId().empty(), hasId);
        EXPECT_EQ(!services.IdentityToken().empty(), hasId);
        EXPECT_EQ(!services.ServerCode().empty(), hasId);
    }
}

TEST_F(DesktopPlatformTest, AnAccountIsTheSameNextTimeAndItsSecretsStayOutOfTheLog) {
    LogCapture log;
    IGameServices& services = platform.gameServices;
    services.Configure({.identityToken = true, .serverCode = true});
    services.Authenticate({&listener, &Listener::Authenticated});
    world.Frames(5, 1);
    std::string id = services.UserId(), token = services.IdentityToken(), code = services.ServerCode();
    services.RequestServerCode({});
    EXPECT_NE(services.ServerCode(), code);

    // A second platform from the same settings plays the next run of the game. It is not part of
    // the world, so its timer has to be advanced by hand.
    DesktopPlatform again(settings);
    again.gameServices.Configure({.identityToken = true});
    again.gameServices.Authenticate({&listener, &Listener::Authenticated});
    again.later.Advance(5);
    EXPECT_EQ(again.gameServices.UserId(), id);
    EXPECT_EQ(again.gameServices.IdentityToken(), token);

    platform.adverts.SetKey("advert key");
    platform.attribution.SetKey("developer key");
    platform.attribution.Start("developer key", "Receiver");
    platform.eventAnalytics.Activate({.apiKey = "api key"});
    // The three keys set above end in " key", so this one fragment finds whichever of them leaks.
    for (const std::string& secret : {token, code, std::string(" key")}) {
        for (const LogLine& line : log.Lines()) EXPECT_EQ(line.text.find(secret), std::string::npos) << line.text;
        EXPECT_FALSE(platform.record.Has(secret));
    }
}

TEST_F(DesktopPlatformTest, AnAdvertIsLoadedShownAndRewarded) {
    DesktopAdverts& adverts = platform.adverts;
    auto note = [&](const char* what) { return [this, what](auto&&...) { listener.heard += what; }; };
    adverts.OnInitialized.Subscribe(&listener, note("initialized "));
    adverts.OnLoaded.Subscribe(&listener, note("loaded "));
    adverts.OnLoadFailed.Subscribe(&listener, note("load failed "));
    adverts.OnDisplayed.Subscribe(&listener, note("displayed "));
    adverts.OnDisplayFailed.Subscribe(&listener, note("display failed "));
    adverts.OnReward.Subscribe(&listener, note("reward "));
    adverts.OnHidden.Subscribe(&listener, note("hidden "));
    // Loading needs frames to finish before the advert can be shown. Take leaves the listener
    // empty for the next round.
    auto play = [&] {
        adverts.LoadRewarded("unit");
        world.Frames(3, 1);
        adverts.ShowRewarded("unit");
        world.Frames(5, 1);
        return listener.Take();
    };
    adverts.Initialize();
    world.Frames(3, 1);
    EXPECT_EQ(listener.Take(), "initialized ");
    EXPECT_EQ(play(), "loaded displayed reward hidden ");
    EXPECT_FALSE(adverts.IsRewardedReady("unit")) << "each is shown once";
    adverts.mood = StandInMood::Cancels;
    EXPECT_EQ(play(), "loaded displayed hidden ");
    adverts.mood = StandInMood::Fails;
    // Nothing was loaded, so the show that follows fails as well.
    EXPECT_EQ(play(), "load failed display failed ");
    adverts.mood = StandInMood::Friendly;
    // Loading works here and the showing fails. The flag stays set for the Silent round below,
    // which is still expected to report nothing.
    adverts.failsToDisplay = true;
    EXPECT_EQ(play(), "loaded display failed ");
    adverts.mood = StandInMood::Silent;
    EXPECT_EQ(play(), "");
}

TEST_F(DesktopPlatformTest, TheStoreKnowsItsPricesAndEndsEveryPurchase) {
    DesktopStore& store = platform.store;
    store.OnBought.Subscribe(&listener, [this](const std::string& id) { listener.heard += "bought " + id + " "; });
    store.OnFailed.Subscribe(&listener, [this](const std::string& id) { listener.heard += "failed " + id + " "; });
    store.Initialize({"gold_1", "unknown"});
    EXPECT_EQ(store.GetState(), IStore::State::Initializing);
    world.Frames(3, 1);
    EXPECT_EQ(store.GetState(), IStore::State::Initialized);
    // Micros are millionths of the currency unit, so 99.99 becomes 99,990,000. The float 99.99f is
    // really about 99.989998, and its exact product cut to a whole number would give 99,989,997
    // and fail here.
    EXPECT_EQ(store.PriceOf("gold_1")->micros, 99'990'000);
    EXPECT_EQ(store.PriceOf("gold_1")->currency, "EUR");
    EXPECT_FALSE(store.PriceOf("unknown"));

    // Two purchases are under way at once and are answered in the order of the calls.
    store.Buy("gold_1", 7);
    store.Buy("unknown", 7);
    world.Frames(3, 1);
    store.mood = StandInMood::Cancels;
    store.Buy("gold_1", 7);
    world.Frames(3, 1);
    EXPECT_EQ(listener.Take(), "bought gold_1 failed unknown failed gold_1 ");
}

TEST_F(DesktopPlatformTest, APermissionMayTakeSeveralRequests) {
    IDevice& device = platform.device;
    const std::string permission = "android.permission.READ_EXTERNAL_STORAGE";
    EXPECT_TRUE(device.HasPermission(permission));
    // Without an entry the permission counted as granted. The entry lists the answers to come: the
    // first request is refused, the second granted.
    platform.device.permissions[permission] = {false, true};
    for (bool isGranted : {false, true}) {
        device.RequestPermission(permission);
        EXPECT_FALSE(device.HasPermission(permission));
        world.Frames(2, 1);
        EXPECT_EQ(device.HasPermission(permission), isGranted);
    }
}

TEST_F(DesktopPlatformTest, TheSystemsLanguageIsSpoken) {
    // LC_ALL beats LANG, so ru_RU with ar_EG gives ar. LANGUAGE puts its list in front of the
    // locale's own code and keeps duplicates: en_US with ru:en gives ru, en, en. The locale C
    // switches that list off.
    const struct {
        const char *locale, *overruling, *list;
        std::vector<std::string> codes;
    } cases[] = {{"ru_RU.UTF-8", "", "", {"ru"}},
                 {"ru_RU.UTF-8", "ar_EG.UTF-8", "", {"ar"}},
                 {"en_US", "", "ru:en", {"ru", "en", "en"}},
                 {"ru_RU.UTF-8", "C", "ru:en", {"C"}},
                 {"", "", "", {}}};
    // LC_MESSAGES ranks between LC_ALL and LANG, so a value from the machine that runs the test
    // could upset the cases.
    unsetenv("LC_MESSAGES");
    for (const auto& each : cases) {
        setenv("LANG", each.locale, 1);
        setenv("LC_ALL", each.overruling, 1);
        setenv("LANGUAGE", each.list, 1);
        EXPECT_EQ(platform.device.Languages(), each.codes) << each.locale << each.overruling << each.list;
    }
}

TEST_F(DesktopPlatformTest, CallsAreNotedWithWhatTheyCarry) {
    Context context("MAIN");
    platform.AddTo(context);
    context.Resolve<IEventAnalytics>().ReportEvent(
        "level_up", {{"new_lvl", std::string("level_07")}, {"hard", 5}, {"time", 0.1f}, {"payer", true}});
    context.Resolve<ISocialNetwork>().LogEvent("tutorial_passed", 1.0f, {});
    context.Resolve<IAttribution>().SendEvent("af_levelup", {{"af_level", "7"}});
    context.Resolve<IDevice>().OpenAddress("https://localhost/terms");
    context.Resolve<IDevice>().OpenAddress("file:///etc/passwd");
    context.Resolve<IDevice>().OpenStorePage();
    // Arguments follow the call's name as key=value, with 0.1f written as 0.1 and 1.0f as 1. The
    // file: address leaves no entry, so the https address is followed directly by the store page.
    EXPECT_EQ(platform.record.Calls(),
              (std::deque<std::string>{
                  "EventAnalytics.ReportEvent level_up new_lvl=level_07 hard=5 time=0.1 payer=true",
                  "SocialNetwork.LogEvent tutorial_passed sum=1", "Attribution.SendEvent af_levelup af_level=7",
                  "Device.OpenAddress https://localhost/terms", "Device.OpenStorePage test.game"}));
    EXPECT_EQ(context.Resolve<IDevice>().UniqueId().size(), 32u);
    EXPECT_GT(context.Resolve<IDevice>().Information().systemMemory, 0);
}

}  // namespace
}  // namespace Kite
