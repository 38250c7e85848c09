#include "core/CoroutineRunner.h"
#include "core/ErrorReportService.h"
#include "core/settings/PlayerPreferences.h"
#include "engine/keeping/Localization.h"
#include "engine/platform/DesktopPlatform.h"
#include "engine/ui/Widgets.h"
#include "net/ServerReturnWatch.h"
#include "net/signin/AuthenticationCache.h"
#include "net/signin/AuthorizationElement.h"
#include "tests/net/NetworkFixtures.h"
#include "tests/server/LocalServer.h"

namespace Corvane::Falvora::Server {

using Kite::LogLine;
using Kite::StandInMood;

namespace {

/// Reads the messages to the player, and agrees when it is told to.
class ReadPopups : public IPopups {
public:
    void Show(UiPanel, const std::string& header, const std::string& text, Callback<> onAgree, Callback<>,
              const std::string&) override {
        messages.push_back(header + ": " + text);
        agree = onAgree;
    }
    std::vector<std::string> messages;
    Callback<> agree;
};

std::string AssetsWithTypes() {
    Kite::AddWidgetTypes();
    Kite::KnownTypes::Add<AuthorizationElement>();
    return KITE_SOURCE_DIR "/assets";
}

/// One run of the game up to the player's profile, with the services of its root context.
class ClientRun {
public:
    ClientRun(const std::filesystem::path& device, const std::filesystem::path& serverFolder,
              const ServerAddress& server)
        : world(device, &assets) {
        network.DevelopmentProxies = {"https://127.0.0.1:" + std::to_string(server.gateway) + "/"};
        network.GatewayCertificate = serverFolder / "gateway.crt";
        world.Provide(texts);
        world.Provide<Kite::IDevice>(platform.device);
        world.rootContext = &context;
        platform.AddTo(context);
        context.AddInstance(world.Create("Updater").Add<Updater>());
        context.AddInstance(world.Create("Routines").Add<CoroutineRunner>()).As<ICoroutineRunner>();
        context.AddInstance(build);
        context.AddInstance(network);
        context.AddInstance<IPopups>(popups);
        context.Add<Gateways>();
        context.Add<OrlantAccess>();
        context.Add<OrlantService>();
        context.Add<StaticServer>().As<IStaticDataAccessor>();
        context.Add<VessikAccess>();
        context.Add<DynamicServer>();
        context.Add<Services::Credentials>();
        context.Add<AuthorizationService>().Handles<InitializeEvent>();
        context.Add<ErrorReportService>();
        context.Add<ServerReturnWatch>();
        context.Resolve<ErrorReportService>();
        context.Resolve<ServerReturnWatch>();
    }

    /// As the loading panel does it.
    void Start() {
        StaticData().Initialize();
        ASSERT_TRUE(Frames([this] { return StaticData().Initialized(); }));
        GameServer().Initialize();
    }
    /// 0 if there was none.
    int PlayerId() {
        Frames([this] { return GameServer().Initialized() || !popups.messages.empty(); });
        return GameServer().CachedPlayer() ? GameServer().CachedPlayer()->Id : 0;
    }
    StaticServer& StaticData() { return context.Resolve<StaticServer>(); }
    DynamicServer& GameServer() { return context.Resolve<DynamicServer>(); }
    AuthorizationService& SignIn() { return context.Resolve<AuthorizationService>(); }
    bool Frames(const std::function<bool()>& isTrue) { return FramesUntil(world, isTrue, 0.02f); }
    bool IsRestarting() const { return log.Has(Kite::LogLevel::Error, "Initial"); }

    Kite::Assets assets = Kite::Assets(AssetsWithTypes());
    KeepingWorld world;
    Kite::Localization texts{KITE_SOURCE_DIR "/assets/texts"};
    Kite::DesktopPlatform& platform = world.AddPart<Kite::DesktopPlatform>();
    CoreSettings build;
    NetworkSettings network;
    ReadPopups popups;
    Kite::LogCapture log;
    Kite::Context context{"MAIN"};
};

}  // namespace

class ClientSignIn : public ServerTest {
protected:
    ClientSignIn() {
        std::filesystem::create_directory(device);
        Start();
    }
    /// Ends the run before.
    void StartGame() {
        run.reset();
        run = std::make_unique<ClientRun>(device, folder, Address());
    }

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
    StartGame();
    run->build.Version = "1";  // that of the server's data
    run->Start();
    int id = run->PlayerId();
    EXPECT_GT(id, 0);
    EXPECT_TRUE(run->SignIn().IsSecure());
    EXPECT_FALSE(run->context.Resolve<Services::Credentials>().OrlantAuthorizationToken.empty());
    for (const LogLine& line : run->log.Lines()) {
        for (const std::string& secret : {AuthenticationCache::ReadAuthToken(), AuthenticationCache::ReadCryptoKey(),
                                          run->platform.gameServices.IdentityToken()}) {
            EXPECT_EQ(line.text.find(secret), std::string::npos) << line.text;
        }
    }

    StartGame();
    run->build.Version = "1";
    run->Start();
    EXPECT_EQ(run->PlayerId(), id);
    EXPECT_TRUE(run->context.Resolve<Services::Credentials>().OrlantAuthorizationToken.empty()) << "the cache served";
}

TEST_F(ClientSignIn, ASilentPlatformIsGivenUpForAGuest) {
    StartGame();
    run->platform.gameServices.mood = StandInMood::Silent;
    run->Start();
    for (int i = 0; i < 190; ++i) run->world.Frame(0.1f);
    EXPECT_TRUE(run->popups.messages.empty());
    for (int i = 0; i < 20; ++i) run->world.Frame(0.1f);
    ASSERT_EQ(run->popups.messages, std::vector<std::string>{"Error: Platform authorization timed out google-token"});
    EXPECT_FALSE(run->IsRestarting());
    run->popups.agree();
    run->world.Frame();
    EXPECT_TRUE(run->IsRestarting());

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

    run->SignIn().AuthorizeAtLobby(AuthMethod::GooglePlay);  // he changes his mind
    run->world.Frames(30);
    EXPECT_EQ(run->SignIn().GetAuthMethod(), AuthMethod::Guest);

    run->platform.gameServices.mood = StandInMood::Friendly;
    run->SignIn().AuthorizeAtLobby(AuthMethod::GooglePlay);
    ASSERT_TRUE(run->Frames([&] { return !run->popups.messages.empty(); }));
    EXPECT_EQ(run->popups.messages[0].rfind("Congratulations: ", 0), 0u) << run->popups.messages[0];

    StartGame();
    run->Start();
    EXPECT_EQ(run->PlayerId(), id);
    EXPECT_EQ(run->SignIn().GetAuthMethod(), AuthMethod::GooglePlay);

    // On another device the same account belongs to that profile, not to the guest there.
    std::filesystem::remove_all(device);
    std::filesystem::create_directory(device);
    StartGame();
    run->platform.gameServices.mood = StandInMood::Cancels;
    run->Start();
    EXPECT_NE(run->PlayerId(), id);
    run->platform.gameServices.mood = StandInMood::Friendly;
    run->SignIn().AuthorizeAtLobby(AuthMethod::GooglePlay);
    ASSERT_TRUE(run->Frames([&] { return !run->popups.messages.empty(); }));
    EXPECT_EQ(run->popups.messages[0], "Warning: A profile is linked with this account google-token");
    StartGame();
    run->Start();
    EXPECT_EQ(run->PlayerId(), id);
}

TEST_F(ClientSignIn, TheMenuLinksAnAccountAndSignsOut) {
    StartGame();
    run->platform.gameServices.mood = StandInMood::Cancels;
    run->Start();
    run->PlayerId();
    auto createElement = [this]() -> AuthorizationElement& {
        return run->world.Instantiate<AuthorizationElement>(*run->assets.Load<Kite::Template>("ui/menu/AccountLink"));
    };
    auto textOf = [](AuthorizationElement& element, const char* name) {
        return element.Object().FindBelow(name)->Get<Kite::Text>()->GetText();
    };
    AuthorizationElement& asGuest = createElement();
    EXPECT_EQ(textOf(asGuest, "Header"), "Sign in with Game Services");
    EXPECT_EQ(textOf(asGuest, "Caption"), "LINK");
    run->platform.gameServices.mood = StandInMood::Friendly;
    asGuest.ClickButton();
    ASSERT_TRUE(run->Frames([&] { return !run->popups.messages.empty(); }));

    StartGame();
    run->Start();
    run->PlayerId();
    AuthorizationElement& asPlayer = createElement();
    EXPECT_EQ(textOf(asPlayer, "Header"), "Signed in with Game Services");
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
        run->GameServer().OnError(VessikError(code), "reason");
        return run->popups.messages.empty() ? "" : run->popups.messages.back();
    };
    EXPECT_EQ(told(24) + told(2501) + told(2503), "");
    EXPECT_EQ(told(9998), "Error: " + run->texts.Translate("Errors/TcpConnectionError"));
    EXPECT_EQ(told(2108), "Error 2108: " + run->texts.Translate("Errors/RoomCreateError") + " reason");
    EXPECT_EQ(told(10), "Error 10: " + run->texts.Translate("Errors/CannotEquipGadget") + " reason");
    EXPECT_EQ(told(1000), "Error 1000:  reason");

    EXPECT_EQ(told(404), "Error: Your version 0.0.1 is too old. Please get the new one from the store.");
    run->popups.agree();
    EXPECT_TRUE(run->platform.record.Has("OpenStorePage"));
    run->StaticData().OnOrlantError(OrlantStatus::INVALID_PARAMETERS_2);
    EXPECT_EQ(run->popups.messages.back(), "Error: " + run->texts.Translate("Errors/UnknownError"));
}

TEST_F(ClientSignIn, TheGameStartsOnceTheServerIsThere) {
    options.gatewayPort = Address().gateway;
    options.commandPort = Address().commands;
    StartGame();
    Stop();
    run->StaticData().Initialize();
    ASSERT_TRUE(run->Frames([&] { return !run->popups.messages.empty(); }));
    EXPECT_EQ(run->popups.messages[0].rfind("Error: The servers can't be reached.", 0), 0u);
    for (int i = 0; i < 60; ++i) run->world.Frame(0.1f);
    EXPECT_FALSE(run->IsRestarting());

    Start();
    ASSERT_TRUE(FramesUntil(
        run->world, [&] { return run->IsRestarting(); }, 0.1f));
    EXPECT_EQ(run->popups.messages.size(), 1u) << "he is told once";
}

}  // namespace Corvane::Falvora::Server
