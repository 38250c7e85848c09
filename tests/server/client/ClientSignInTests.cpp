#include "engine/base/Log.h"
#include "engine/scene/Template.h"
#include "game/GameWorld.h"
#include "net/ServerReturnWatch.h"
#include "net/VessikAccess.h"
#include "net/signin/AuthenticationCache.h"
#include "net/signin/AuthorizationElement.h"
#include "services/application/ErrorReportService.h"
#include "tests/server/LocalServer.h"

namespace Corvane::Falvora::Server {

using Kite::LogLine;
using Kite::StandInMood;

namespace {

/// Reads the messages to the player, and agrees when it is told to.
class ReadPopups : public IPopups {
public:
    void Show(UiPanel, const std::string& header, const std::string& text, Callback<> onAgree, Callback<>,
              const std::string&, bool) override {
        messages.push_back(header + ": " + text);
        agree = onAgree;
    }
    std::vector<std::string> messages;
    Callback<> agree;
};

/// One run of the game, as a player has it on his device.
class ClientRun {
public:
    ClientRun(const std::filesystem::path& device, const std::filesystem::path& serverFolder,
              const ServerAddress& server, const std::string& version)
        : game({.assets = "assets", .data = device, .clock = clock, .window = nullptr}) {
        auto network = game.assets.Load<NetworkSettings>("settings/Network");
        network->DevelopmentProxies = {"https://127.0.0.1:" + std::to_string(server.gateway) + "/"};
        network->GatewayCertificate = serverFolder / "gateway.crt";
        game.assets.Load<CoreSettings>("settings/CoreSettings")->Version = version;
        game.platform.gameServices.mood = StandInMood::Friendly;
        game.world.scenes->Load("Initial");
        Frame();
        started = &Get<StaticServer>();
        game.world.rootContext->AddInstance<IPopups>(popups);
        Get<ErrorReportService>().Init(&popups);
        Get<AuthorizationService>().Init(&popups);
    }

    /// Until the loading panel begins to sign the player in.
    void Start() {
        ASSERT_TRUE(Frames([this] { return Get<StaticServer>().Initialized(); }));
        Frame();
    }
    /// 0 if there was none.
    int PlayerId() {
        Frames([this] { return Get<DynamicServer>().Initialized() || !popups.messages.empty(); });
        auto profile = Get<DynamicServer>().CachedPlayer();
        return profile ? profile->Id : 0;
    }
    /// The application has begun anew.
    bool IsRestarted() const { return !started || started.IsDestroyed(); }

    void Frame(float seconds = 0.02f) {
        clock->seconds += seconds;
        game.Frame();
    }
    /// Real sockets have time to do their work.
    bool Frames(const std::function<bool()>& isTrue, float seconds = 0.02f) {
        for (int i = 0; i < 3000; ++i) {
            if (isTrue()) return true;
            Frame(seconds);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }
    template <class T>
    T& Get() {
        return game.world.rootContext->Resolve<T>();
    }
    AuthorizationService& SignIn() { return Get<AuthorizationService>(); }
    /// The platform has told who he is, and now the gateway is asked.
    bool IsKnownToPlatform() {
        return Frames([this] { return !platform.gameServices.UserId().empty(); });
    }

    std::shared_ptr<Kite::ManualClock> clock = std::make_shared<Kite::ManualClock>();
    GameWorld game;
    Kite::DesktopPlatform& platform = game.platform;
    ReadPopups popups;
    Kite::LogCapture log;
    Kite::Ref<StaticServer> started;
};

}  // namespace

class ClientSignIn : public ServerTest {
protected:
    ClientSignIn() {
        std::filesystem::create_directory(device);
        Start();
    }
    /// Ends the run before. Each begins later than the last: a guest's id is made of the device and the time, so two
    /// that sign in at the same tick would be one.
    void StartGame(const std::string& version = "0.0.1") {
        run.reset();
        run = std::make_unique<ClientRun>(device, folder, Address(), version);
        run->clock->startTicks += ++runs * TicksBetweenRuns;
    }

    static constexpr std::int64_t TicksBetweenRuns = 600 * 10'000'000LL;  // ten minutes
    int runs = 0;
    std::filesystem::path device = folder / "device";
    std::unique_ptr<ClientRun> run;
};

TEST_F(ClientSignIn, WhoDeclinesIsAGuestAndStaysTheSame) {
    StartGame();
    run->platform.gameServices.mood = StandInMood::Cancels;
    run->Start();
    int id = run->PlayerId();
    EXPECT_GT(id, 0);
    EXPECT_EQ(run->SignIn().GetAuthMethod(), AuthMethod::Guest);
    EXPECT_TRUE(run->popups.messages.empty());

    StartGame();
    run->Start();
    EXPECT_EQ(run->PlayerId(), id);
    EXPECT_FALSE(run->platform.record.Has("Authenticate")) << "he isn't asked again";
}

TEST_F(ClientSignIn, APlatformsPlayerNeedsNoGatewayForADay) {
    StartGame("1");  // the version of the server's data
    run->Start();
    int id = run->PlayerId();
    EXPECT_GT(id, 0);
    EXPECT_TRUE(run->SignIn().IsSecure());
    EXPECT_FALSE(run->Get<Services::Credentials>().OrlantAuthorizationToken.empty());
    for (const LogLine& line : run->log.Lines()) {
        for (const std::string& secret : {AuthenticationCache::ReadAuthToken(), AuthenticationCache::ReadCryptoKey(),
                                          run->platform.gameServices.IdentityToken()}) {
            EXPECT_EQ(line.text.find(secret), std::string::npos) << line.text;
        }
    }

    StartGame("1");
    run->Start();
    EXPECT_EQ(run->PlayerId(), id);
    EXPECT_TRUE(run->Get<Services::Credentials>().OrlantAuthorizationToken.empty()) << "the cache served";

    AuthenticationCache::WriteAuthToken("the server has forgotten this one");
    StartGame("1");
    run->Start();
    EXPECT_EQ(run->PlayerId(), 0);
    StartGame("1");
    run->Start();
    EXPECT_EQ(run->PlayerId(), id) << "one failed start is enough";
}

TEST_F(ClientSignIn, ASilentPlatformIsGivenUpForAGuest) {
    StartGame();
    run->platform.gameServices.mood = StandInMood::Silent;
    run->Start();
    for (int i = 0; i < 190; ++i) run->Frame(0.1f);
    EXPECT_TRUE(run->popups.messages.empty());
    for (int i = 0; i < 20; ++i) run->Frame(0.1f);
    ASSERT_EQ(run->popups.messages, std::vector<std::string>{"Error: Signing in with Game Services didn't work, so you "
                                                             "go on as a guest.\n(Platform authorization timed out)"});
    EXPECT_FALSE(run->IsRestarted());
    run->popups.agree();
    run->Frame();
    EXPECT_TRUE(run->IsRestarted());

    StartGame();
    run->Start();
    EXPECT_GT(run->PlayerId(), 0);
    EXPECT_EQ(run->SignIn().GetAuthMethod(), AuthMethod::Guest);
}

TEST_F(ClientSignIn, AGuestLinksHisProfileWithAnAccount) {
    StartGame();
    run->platform.gameServices.mood = StandInMood::Cancels;
    run->Start();
    int id = run->PlayerId();

    run->SignIn().AuthorizeAtLobby(AuthMethod::GooglePlay);
    run->SignIn().AuthorizeAtLobby(AuthMethod::GooglePlay);  // impatient, and then he changes his mind
    for (int i = 0; i < 30; ++i) run->Frame();
    EXPECT_EQ(run->SignIn().GetAuthMethod(), AuthMethod::Guest);
    EXPECT_EQ(run->popups.messages, std::vector<std::string>{"Error: Signing in with Game Services didn't work, so you "
                                                             "go on as a guest.\n(Cancelled, or not possible on this "
                                                             "device)"});

    run->popups.messages.clear();
    run->platform.gameServices.mood = StandInMood::Friendly;
    run->SignIn().AuthorizeAtLobby(AuthMethod::GooglePlay);
    ASSERT_TRUE(run->Frames([&] { return !run->popups.messages.empty(); }));
    EXPECT_EQ(run->popups.messages[0].rfind("Congratulations: ", 0), 0u) << run->popups.messages[0];

    StartGame();
    run->Start();
    EXPECT_EQ(run->PlayerId(), id);
    EXPECT_EQ(run->SignIn().GetAuthMethod(), AuthMethod::GooglePlay);

    // On another device the same account belongs to that profile, not to the guest there.
    run.reset();  // it may still be writing
    std::filesystem::remove_all(device);
    std::filesystem::create_directory(device);
    StartGame();
    run->platform.gameServices.mood = StandInMood::Cancels;
    run->Start();
    EXPECT_NE(run->PlayerId(), id);
    run->platform.gameServices.mood = StandInMood::Friendly;
    run->SignIn().AuthorizeAtLobby(AuthMethod::GooglePlay);
    ASSERT_TRUE(run->Frames([&] { return !run->popups.messages.empty(); }));
    EXPECT_EQ(run->popups.messages[0], "Warning: You now play the profile that is linked with Game Services.");
    StartGame();
    run->Start();
    EXPECT_EQ(run->PlayerId(), id);
}

TEST_F(ClientSignIn, WhoQuitsBeforeTheGatewayHasLinkedHimKeepsHisProfile) {
    StartGame();
    run->platform.gameServices.mood = StandInMood::Cancels;
    run->Start();
    int id = run->PlayerId();
    run->platform.gameServices.mood = StandInMood::Friendly;
    Stop();
    run->SignIn().AuthorizeAtLobby(AuthMethod::GooglePlay);
    ASSERT_TRUE(run->IsKnownToPlatform());

    Start();
    StartGame();
    run->Start();
    EXPECT_EQ(run->PlayerId(), id);

    // Who stays hears why, in words of his own.
    run->game.texts.SetCurrentLanguage(run->game.texts.LanguageName("ru"));
    run->platform.gameServices.mood = StandInMood::Friendly;
    Stop();
    run->SignIn().AuthorizeAtLobby(AuthMethod::GooglePlay);
    EXPECT_TRUE(run->Frames([&] {
        return std::ranges::any_of(run->popups.messages, [](const std::string& message) {
            return message.starts_with("Ошибка: Не удалось войти через ");
        });
    })) << (run->popups.messages.empty() ? "nothing" : run->popups.messages.back());
}

TEST_F(ClientSignIn, TheMenuLinksAnAccountAndSignsOut) {
    StartGame();
    run->platform.gameServices.mood = StandInMood::Cancels;
    run->Start();
    run->PlayerId();
    auto createElement = [this]() -> AuthorizationElement& {
        return run->game.world.Instantiate<AuthorizationElement>(
            *run->game.assets.Load<Kite::Template>("ui/menu/AccountLink"));
    };
    auto textOf = [](AuthorizationElement& element, const char* name) {
        return element.Object().FindBelow(name)->Get<Kite::Text>()->GetText();
    };
    AuthorizationElement& asGuest = createElement();
    asGuest.Object().KeepOnSceneLoads();
    EXPECT_EQ(textOf(asGuest, "Header"), "Sign in with Game Services");
    EXPECT_EQ(textOf(asGuest, "Caption"), "LINK");
    run->platform.gameServices.mood = StandInMood::Friendly;
    asGuest.ClickButton();
    ASSERT_TRUE(run->IsKnownToPlatform());
    asGuest.ClickButton();  // impatient
    ASSERT_TRUE(run->Frames([&] { return !run->popups.messages.empty(); }));
    EXPECT_TRUE(run->popups.messages[0].starts_with("Congratulations: ")) << run->popups.messages[0];

    StartGame();
    run->Start();
    run->PlayerId();
    AuthorizationElement& asPlayer = createElement();
    EXPECT_EQ(textOf(asPlayer, "Header"), "Signed in with Game Services");
    EXPECT_EQ(textOf(asPlayer, "Description"), "You now play the profile that is linked with Game Services.");
    EXPECT_EQ(textOf(asPlayer, "Caption"), "SIGN OUT");
    asPlayer.ClickButton();
    EXPECT_TRUE(run->SignIn().IsAuthorized()) << "he is asked first";
    run->popups.agree();
    EXPECT_FALSE(run->SignIn().IsAuthorized());
    StartGame();
    run->Start();
    run->PlayerId();
    EXPECT_EQ(run->SignIn().GetAuthMethod(), AuthMethod::Guest);
}

TEST_F(ClientSignIn, ErrorsAreToldInPlainWords) {
    StartGame();
    auto told = [this](int code) {
        run->popups.messages.clear();
        run->Get<DynamicServer>().OnError(VessikError(code), "reason");
        return run->popups.messages.empty() ? "" : run->popups.messages.back();
    };
    EXPECT_EQ(told(24) + told(1000) + told(2501) + told(2503), "");
    EXPECT_EQ(told(9998), "Error: " + run->game.texts.Translate("Errors/TcpConnectionError"));
    EXPECT_EQ(told(2108), "Error 2108: " + run->game.texts.Translate("Errors/RoomCreateError") + " reason");
    EXPECT_EQ(told(10), "Error 10: " + run->game.texts.Translate("Errors/CannotEquipGadget") + " reason");
    EXPECT_EQ(told(16), "Error 16:  reason");

    EXPECT_EQ(told(404), "Error: Your version 0.0.1 is too old. Please get the new one from the store.");
    run->popups.agree();
    EXPECT_TRUE(run->platform.record.Has("OpenStorePage"));
    run->Get<StaticServer>().OnOrlantError(OrlantStatus::INVALID_PARAMETERS_2);
    EXPECT_EQ(run->popups.messages.back(), "Error: " + run->game.texts.Translate("Errors/UnknownError"));
}

TEST_F(ClientSignIn, WhyTheServerRefusesIsToldInThePlayersLanguage) {
    SignIn("somebody else")->Ask(Request("UserUsername").Parameter("username", "Juniper"), "UpdateUsername");
    StartGame();
    run->Start();
    ASSERT_GT(run->PlayerId(), 0);
    run->game.texts.SetCurrentLanguage(run->game.texts.LanguageName("ru"));
    for (const VessikRequest& vain : {
             Request("UserUsername").Parameter("username", "Juniper"),
             Request("UserUsername").Parameter("username", "<b>"),
             Request("QuestsTaskReward").Parameter("task_key", 102),
             Request("QuestsReward").Parameter("quest_key", 1).Parameter("reward_idx", 0),
             Request("SessionReward").Parameter("idx", 0),
             Request("NewsReward").Parameter("news_key", 2),
             Request("UserOpenChest").Parameter("idx", 99).Parameter("type", 0),
             Request("UserOpenFreeChest").Parameter("type", 1),
             Request("AdFinishWatch").Parameter("key", 1).Parameter("reward_type", 0).Parameter("value", 0),
         }) {
        run->popups.messages.clear();
        run->Get<VessikAccess>().Send(vain);
        ASSERT_TRUE(run->Frames([&] { return !run->popups.messages.empty(); })) << vain.ToString();
        const std::string& told = run->popups.messages[0];
        EXPECT_TRUE(std::ranges::none_of(told, [](unsigned char letter) { return std::isalpha(letter); })) << told;
    }
}

TEST_F(ClientSignIn, TheGameStartsOnceTheServerIsThere) {
    options.gatewayPort = Address().gateway;
    options.commandPort = Address().commands;
    StartGame();
    Stop();
    ASSERT_TRUE(run->Frames([&] { return !run->popups.messages.empty(); }));
    EXPECT_EQ(run->popups.messages[0].rfind("Error: The servers can't be reached.", 0), 0u);
    for (int i = 0; i < 60; ++i) run->Frame(0.1f);
    EXPECT_FALSE(run->IsRestarted());

    std::filesystem::remove(folder / "gateway.crt");  // as if in a new folder, where it makes another one
    Start();
    ASSERT_TRUE(run->Frames([&] { return run->IsRestarted(); }, 0.1f));
    EXPECT_EQ(run->popups.messages.size(), 1u) << "he is told once";
}

}  // namespace Corvane::Falvora::Server
