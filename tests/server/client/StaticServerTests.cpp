#include "data/StaticServer.h"

#include <httplib.h>

#include <mutex>

#include "core/CoroutineRunner.h"
#include "core/settings/ControlSettings.h"
#include "data/rewards/RewardTypeMethods.h"
#include "data/shop/Billing.h"
#include "data/tables/MapsTable.h"
#include "data/tables/ShopOfferTable.h"
#include "data/tables/TablesManager.h"
#include "engine/keeping/Localization.h"
#include "engine/platform/DesktopPlatform.h"
#include "server/content/Content.h"
#include "server/wire/Certificate.h"
#include "tests/TemporaryFolder.h"
#include "tests/net/NetworkFixtures.h"

namespace Corvane::Falvora {

namespace {

/// The loader, and a gateway that gives the real content, but for what a test changes.
class StaticServerTest : public FolderTest {
protected:
    StaticServerTest() {
        std::string address = "127.0.0.1:" + std::to_string(gateway.bind_to_any_port("127.0.0.1"));
        settings.GatewayCertificate = certificate.certificate;
        settings.DevelopmentProxies = {"https://" + address + "/"};
        answers["/google"] = R"({"domain":")" + address + R"(","list":{"HOME":")" + address + R"("}})";

        auto all = Server::Content::Load("server/data");
        auto& content = all.answers;
        Server::Json entry = all.serverEntry;
        entry.update({{"ip", "127.0.0.1"}, {"port", 8444}});
        Give("/api", {{"project", content.project}, {"socket_server", entry}});
        Give("/api/item", content.items);
        Give("/api/shop", content.shop);
        Give("/api/daily", content.daily);
        Give("/api/payment", content.payment);
        Give("/api/payment/google/offers", content.products);
        Give("/api/project", content.game);

        gateway.Get(".*", [this](const httplib::Request& request, httplib::Response& response) {
            std::lock_guard lock(mutex);
            requests.push_back(request.target);
            response.set_content(answers[request.path], "application/json");
        });
        gateway.set_tcp_nodelay(true);
        gateway.set_keep_alive_max_count(1);  // or stopping waits for the client
        thread = std::thread([this] { gateway.listen_after_bind(); });
        while (!gateway.is_running()) std::this_thread::yield();

        server.OnOrlantError.Subscribe(&server, [this](OrlantStatus status) { errors.push_back(status); });
    }
    ~StaticServerTest() override {
        gateway.stop();
        thread.join();
    }

    void Give(const std::string& path, const Server::Json& data) {
        answers[path] = Server::Json({{"status", 0}, {"data", data}}).dump();
    }
    /// Loads until all is there or an error stops it.
    void Load() {
        errors.clear();
        server.Initialize();
        EXPECT_TRUE(FramesUntil(
            world, [this] { return !errors.empty() || (server.Initialized() && !server.DailyRewards().empty()); }));
    }

    KeepingWorld world{folder};
    CoroutineRunner& runner = world.Create("Runner").Add<CoroutineRunner>();
    NetworkSettings settings;
    CoreSettings build;
    Gateways gateways;
    OrlantAccess access{runner, gateways, settings};
    OrlantService orlant{access, build, settings};
    AnalyticsService analytics;
    StaticServer server{orlant, build, analytics};
    std::vector<OrlantStatus> errors;

    std::mutex mutex;
    std::map<std::string, std::string> answers;
    std::vector<std::string> requests;
    Server::Certificate certificate = Server::Certificate::In(folder);
    httplib::SSLServer gateway{certificate.certificate.c_str(), certificate.key.c_str()};
    std::thread thread;
};

class NoChests : public IChestOwner {
public:
    const ChestProfileList& UnlimitedChests() const override { return chests; }
    ChestProfileList chests;
};

}  // namespace

TEST_F(StaticServerTest, LoadsAllThatTheServerHas) {
    LogCapture log;
    ControlSettings::DefaultFlipManeuver = true;
    Load();
    ASSERT_TRUE(server.Initialized());
    EXPECT_EQ(server.LoadingState(), StaticServerLoadingState::Done);
    EXPECT_EQ(requests[1], "/api?version=0.0.1");
    EXPECT_EQ(requests.back(), "/api/project");
    EXPECT_FALSE(ControlSettings::DefaultFlipManeuver) << "the configuration has the last word";

    // Everything that stands on the data finds what it needs.
    DesktopPlatform platform;
    NoChests player;
    Context context("MAIN");
    context.AddInstance(server).As<IStaticDataAccessor>();
    context.AddInstance(player).As<IChestOwner>();
    context.AddInstance(platform.store).As<IStore>();
    context.Add<Billing>().As<IBilling>();
    context.Add<ItemKeyMapper>();
    context.Add<TablesManager>();
    context.Add<AircraftTable>();
    context.Add<WeaponTable>();
    context.Add<StructureTable>();
    context.Add<AirDefenceTable>();
    context.Add<MothershipTable>();
    context.Add<CosmeticsTable>();
    context.Add<TrapTable>();
    context.Add<KitTable>();
    context.Add<ChestsTable>();
    context.Add<MapsTable>();
    context.Add<ShopOfferTable>();
    context.Add<UpgradePointsTable>();
    auto initialize = [&]<class... Table>(std::type_identity<Table>...) {
        (context.Resolve<Table>().Initialize(), ...);
        EXPECT_TRUE((context.Resolve<Table>().Initialized() && ...));
    };
    initialize(std::type_identity<AircraftTable>(), std::type_identity<WeaponTable>(),
               std::type_identity<StructureTable>(), std::type_identity<AirDefenceTable>(),
               std::type_identity<MothershipTable>(), std::type_identity<CosmeticsTable>(),
               std::type_identity<TrapTable>(), std::type_identity<KitTable>(), std::type_identity<ChestsTable>(),
               std::type_identity<ShopOfferTable>(), std::type_identity<UpgradePointsTable>());

    auto& tables = context.Resolve<TablesManager>();
    auto& offers = context.Resolve<ShopOfferTable>();
    for (auto& [key, definition] : server.Planes()) {
        auto aircraft = tables.AirctaftTable().GetDefaultAircraft(key);
        EXPECT_TRUE(aircraft->HasWeapons()) << aircraft->Name();
        EXPECT_GT(aircraft->Hitpoints(), 0) << aircraft->Name();
        EXPECT_LE(aircraft->Hitpoints(), tables.AirctaftTable().MaxParameters[ParameterId::Hitpoints]);
    }
    for (auto& [key, definition] : server.Motherships()) {
        auto mothership = tables.MothershipTable().GetDefaultMothership(key, 100);
        EXPECT_GT(mothership->CannonsCount(), 0);
        EXPECT_GT(mothership->Hitpoints(), 0);
    }
    for (auto& offer : server.ItemShopOffers()) {
        int key = offers.OfferDataPerKey.At(offer->ItemKey)->ItemKey;
        EXPECT_TRUE(tables.GetStaticDataForItem(key)) << key;
    }
    for (auto& chest : server.GameData()->ChestTemplates) {
        EXPECT_FALSE(tables.ChestsTable().GetChest(chest->Key).Rewards().empty());
    }
    for (auto& mode : server.GameData()->GameModesSettings) {
        for (int map : mode.AvailableMaps) EXPECT_TRUE(context.Resolve<MapsTable>().HasMap(map)) << map;
    }
    auto& billing = context.Resolve<IBilling>();
    EXPECT_EQ(billing.State(), IStore::State::Initializing);
    EXPECT_FALSE(billing.Offers().empty());

    // Nothing that the player reads about it is missing in English.
    Localization texts("assets/texts");
    auto readReward = [&tables](const Reward& reward) {
        RewardTypeMethods::GetLocalizedName(reward.RewardType, reward.TypeValue(), tables);
        RewardTypeMethods::GetHintTitle(reward, tables);
        RewardTypeMethods::GetHintText(reward, tables);
    };
    for (auto& [key, definition] : server.Planes()) {
        auto aircraft = tables.AirctaftTable().GetDefaultAircraft(key);
        for (auto& text : {aircraft->Role(), aircraft->Description(), aircraft->LongDescription()}) EXPECT_NE(text, "");
    }
    for (auto& [key, definition] : server.Weapons()) {
        EXPECT_NE(tables.WeaponTable().GetDefaultWeapon(key)->Description(), "");
        Reward reward(RewardType::Item, 1);
        reward.ItemData.emplace(key);
        readReward(reward);
    }
    for (auto& [key, definition] : server.Cosmetics()) {
        RewardTypeMethods::GetLocalizedName(RewardType::Item, key, tables);
    }
    for (auto& chest : server.GameData()->ChestTemplates) {
        for (auto& reward : chest->ItemTemplates) readReward(*reward);
        readReward(Reward(RewardType::Chest, 1, chest->Key));
    }
    for (auto& reward : server.DailyRewards()) readReward(*reward);
    for (auto& [key, map] : server.GameData()->MapTemplates) EXPECT_TRUE(texts.Find("Maps/" + map.Name)) << map.Name;

    for (const LogLine& line : log.Lines()) EXPECT_EQ(line.level, LogLevel::Information) << line.text;
}

TEST_F(StaticServerTest, AnAnswerThatDoesNotFitStopsTheLoadingAndIsTold) {
    auto replaced = [this](const std::string& path, const std::string& old, const std::string& with) {
        std::string text = answers[path];
        size_t at = text.find(old);
        EXPECT_NE(at, std::string::npos) << old;
        return text.replace(at, old.size(), with);
    };
    using enum StaticServerLoadingState;
    struct Case {
        std::string path, answer;
        OrlantStatus status;
        StaticServerLoadingState state;
        std::string logged = {};
    };
    const Case cases[] = {
        {"/api", R"({"status":-20,"error":"old"})", OrlantStatus::VERSION_OUTDATED, LoadingItems},
        {"/api", R"({"status":0,"data":"null"})", OrlantStatus::CLIENT_ERROR, LoadingItems, "The answer is empty"},
        {"/api/shop", R"({"status":-99,"error":"later"})", OrlantStatus::SERVER_MAINTENANCE, LoadingShopOffers,
         "/api/shop: later"},
        {"/api/item", R"({"status":0})", OrlantStatus::CLIENT_ERROR, LoadingItems},
        {"/api/item", replaced("/api/item", "\"game_model_name\"", "\"other\""), OrlantStatus::CLIENT_ERROR,
         LoadingItems, "Can not find field: \"game_model_name\""},
        {"/api/item", replaced("/api/item", "\"Hitpoints\":", "\"Hitpoints\":\"many\",\"x\":"),
         OrlantStatus::CLIENT_ERROR, LoadingItems, "Item Deck Gun can't be read"},
        {"/api/item", replaced("/api/item", "\"key\":21,", "\"key\":1002,"), OrlantStatus::CLIENT_ERROR, LoadingItems,
         "1002"},
        {"/api/item", replaced("/api/item", "\"upgrade_points\":[", "\"upgrade_points\":[\"null\","),
         OrlantStatus::CLIENT_ERROR, LoadingItems, "A kind of upgrade points is empty"},
        {"/api/shop", R"({"status":0,"data":"null"})", OrlantStatus::CLIENT_ERROR, LoadingShopOffers, "is empty"},
        {"/api/shop", replaced("/api/shop", "\"price\":", "\"price\":null,\"x\":"), OrlantStatus::CLIENT_ERROR,
         LoadingShopOffers, "price"},
        {"/api/project", R"({"status":0})", OrlantStatus::CLIENT_ERROR, LoadingInAppOffers},
    };
    for (const Case& one : cases) {
        LogCapture log;
        std::string good = std::exchange(answers[one.path], one.answer);
        Load();
        world.Frames(3);
        EXPECT_EQ(errors, std::vector{one.status}) << one.path << " " << one.logged;
        EXPECT_EQ(server.LoadingState(), one.state) << one.path;
        EXPECT_FALSE(server.Initialized());
        EXPECT_TRUE(log.Has(LogLevel::Error, "INVOKE ERROR"));
        EXPECT_TRUE(log.Has(LogLevel::Error, one.logged)) << one.logged;
        answers[one.path] = good;
    }

    // What nobody waits for doesn't stop anything, and a second try finds all.
    errors.clear();
    for (const char* answer : {R"({"status":0,"data":[{}]})", R"({"status":-2,"error":"no"})"}) {
        answers["/api/daily"] = answer;
        server.Initialize();
        EXPECT_TRUE(FramesUntil(world, [this] { return server.Initialized(); }));
        world.Frames(20);
        EXPECT_FALSE(server.DailyRewards().empty()) << "those of an earlier try stay";
    }
    EXPECT_TRUE(errors.empty()) << "the game goes on, so nobody needs to hear of it";
}

}  // namespace Corvane::Falvora
