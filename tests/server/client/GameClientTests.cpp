#include "core/CoroutineRunner.h"
#include "core/ITutorialTriggers.h"
#include "core/SceneLoader.h"
#include "data/ChestsApi.h"
#include "data/StaticServer.h"
#include "data/rewards/UserSessionReward.h"
#include "data/rooms/DynamicServerStub.h"
#include "data/rooms/RoomManager.h"
#include "data/shop/ShopPurchaseData.h"
#include "data/tables/MapsTable.h"
#include "data/tables/ShopOfferTable.h"
#include "engine/platform/DesktopPlatform.h"
#include "services/adverts/AdvertisementService.h"
#include "services/analytics/AttributionAnalyticsPartner.h"
#include "services/analytics/EventAnalyticsPartner.h"
#include "services/analytics/SocialAnalyticsPartner.h"
#include "services/news/NotificationBoardService.h"
#include "services/quests/QuestService.h"
#include "services/rewards/RewardsHolder.h"
#include "services/roulette/RouletteService.h"
#include "tests/net/NetworkFixtures.h"
#include "tests/server/LocalServer.h"

namespace Corvane::Falvora {

namespace {

/// All that the game knows of its servers, signed in at a real one.
class GameClientTest : public Server::ServerTest {
protected:
    GameClientTest() { SignIn(); }
    ~GameClientTest() override { context.Dispose(); }

    void SignIn() {
        data.Initialize();
        ASSERT_TRUE(Frames([&] { return data.Initialized(); }));
        for (Initializable* table : std::initializer_list<Initializable*>{
                 &context.Resolve<AircraftTable>(), &context.Resolve<WeaponTable>(), &context.Resolve<StructureTable>(),
                 &context.Resolve<AirDefenceTable>(), &context.Resolve<MothershipTable>(),
                 &context.Resolve<CosmeticsTable>(), &context.Resolve<TrapTable>(), &context.Resolve<KitTable>(),
                 &context.Resolve<ChestsTable>(), &context.Resolve<ShopOfferTable>()}) {
            table->Initialize();
        }
        OrlantService::SignInHandler signedIn(&server,
                                              [this](const std::string& cryptoKey, const std::string& authKey) {
                                                  server.SetCryptoKey(cryptoKey);
                                                  server.Authorize(authKey, true);
                                              });
        OrlantErrorHandler failed(
            &server, [](const std::string&, OrlantStatus, const std::string& message) { ADD_FAILURE() << message; });
        context.Resolve<OrlantService>().Authorize("google", "this device", signedIn, failed, build.Version);
        ASSERT_TRUE(Frames([this] { return server.Initialized(); }));
        profile.Initialize();
    }

    bool Frames(const std::function<bool()>& isTrue) { return FramesUntil(world, isTrue); }
    /// Until the event is raised; gives what it told.
    template <class T>
    T Await(Event<const T&>& event, const std::function<void()>& action) {
        std::optional<T> told;
        Callback<const T&> handler(&server, [&told](const T& value) { told = value; });
        event.Subscribe(handler);
        action();
        EXPECT_TRUE(Frames([&] { return told.has_value(); }));
        event.Unsubscribe(handler);
        return told.value_or(T());
    }

    template <class T>
    static std::shared_ptr<T> Find(const ItemList<T>& items, int id) {
        for (auto& item : items) {
            if (item->Id() == id) return item;
        }
        return nullptr;
    }

    Context& FilledContext() {
        Start();
        network.DevelopmentProxies = {"https://127.0.0.1:" + std::to_string(Address().gateway) + "/"};
        network.GatewayCertificate = folder / "gateway.crt";
        context.AddInstance(world.Create("Updater").Add<Updater>());
        context.AddInstance(world.Create("Runner").Add<CoroutineRunner>()).As<ICoroutineRunner>();
        context.AddInstance(world.Create("SceneLoader").Add<SceneLoader>());
        context.AddInstance(network);
        context.AddInstance(build);
        context.AddInstance(battleSettings);
        context.Add<StaticServer>().As<IStaticDataAccessor>();
        context.Add<DynamicServer>().As<IRoomNetworkManager>();
        context.Add<PlayerProfile>().As<IChestOwner>();
        AddAll<AnalyticsService, PartnerSettings, Gateways, OrlantAccess, OrlantService, VessikAccess, RoomManager,
               ChestsApi, ItemKeyMapper, TablesManager, AircraftTable, WeaponTable, StructureTable, AirDefenceTable,
               MothershipTable, CosmeticsTable, TrapTable, KitTable, ChestsTable, MapsTable, ShopOfferTable,
               UpgradePointsTable>();
        return context;
    }
    template <class... Service>
    void AddAll() {
        (context.Add<Service>(), ...);
    }

    KeepingWorld world{folder / "client"};
    NetworkSettings network;
    CoreSettings build;
    BattleSettings battleSettings;
    Context context{"MAIN"};
    DynamicServer& server = FilledContext().Resolve<DynamicServer>();
    StaticServer& data = context.Resolve<StaticServer>();
    PlayerProfile& profile = context.Resolve<PlayerProfile>();
    RoomManager& rooms = context.Resolve<RoomManager>();
};

}  // namespace

TEST_F(GameClientTest, WhatIsBoughtStandsInTheProfile) {
    auto& offers = context.Resolve<ShopOfferTable>().OfferDataPerKey;
    auto offer = std::ranges::find_if(data.ItemShopOffers(), [&](auto& each) {
        TableId kind = context.Resolve<ItemKeyMapper>().GetTableIdForItem(offers.At(each->ItemKey)->ItemKey);
        return kind == TableId::Weapons && each->Price > 0 && !each->IsHidden && profile.HasMoney(*each);
    });
    ASSERT_NE(offer, data.ItemShopOffers().end());
    int before = profile.Soft() + profile.Hard();
    auto bought = Await(server.OnShopPurchase, [&] { server.BuyOffer((*offer)->Key); });
    EXPECT_EQ(profile.Soft() + profile.Hard(), before - (*offer)->Price);
    auto weapon = Find(profile.Weapons(), bought->ItemId);
    ASSERT_TRUE(weapon);
    EXPECT_EQ(weapon->Key(), offers.At((*offer)->ItemKey)->ItemKey);

    auto chestOffer = std::ranges::find_if(data.ChestShopOffers(), [&](auto& each) { return profile.HasMoney(*each); });
    ASSERT_NE(chestOffer, data.ChestShopOffers().end());
    auto& chests = context.Resolve<ChestsApi>();
    Await(server.OnShopPurchase, [&] { server.BuyOffer((*chestOffer)->Key); });
    size_t chestCount = profile.UnlimitedChests().size();
    ASSERT_GT(chestCount, 0u);
    EXPECT_TRUE(
        Await(chests.OpenChestSuccess, [&] { chests.OpenChest(0, ChestLimitedType::Unlimited, ChestType::Battle); }));
    EXPECT_TRUE(Frames([&] { return profile.UnlimitedChests().size() < chestCount; }));

    // What is taken out of a slot is gone at once, and stays away when the profile is told once more.
    auto aircraft = profile.Kits().at(0)->Aircraft;
    ASSERT_TRUE(aircraft && profile.CheckReadyForBattle(false));
    std::string slotId;
    for (auto& [id, weapon] : aircraft->Weapons) {
        if (weapon) slotId = id;
    }
    Await(server.OnUserItemsUpdated,
          [&] { server.SetSlotContentEmtpy(aircraft->Id(), aircraft->SlotIndexes().At(slotId)); });
    EXPECT_EQ(aircraft->Weapons.At(slotId), nullptr);
    profile.UpdateProfile();
    EXPECT_EQ(aircraft->Weapons.At(slotId), nullptr);
}

TEST_F(GameClientTest, ARoomIsSearchedJoinedAndLeft) {
    bool isStarted = false;
    int kills = 0;
    rooms.OnBattleStart.Subscribe(&rooms, [&] { isStarted = true; });
    server.OnBattleEvent.Subscribe(&rooms, [&](auto& event) { kills += event->EventId == BattleEvent::Kill; });
    for (int round = 0; round < 2; round++) {
        auto room = Await(rooms.OnJoined, [&] { rooms.SearchRandomGame(VessikRoomType::BeginnerTdm); });
        EXPECT_EQ(room->Ip, "127.0.0.1");
        EXPECT_EQ(room->Port, Address().relay);
        EXPECT_FALSE(battleSettings.mapName.empty());
        isStarted = false;
        rooms.OnSceneReady();
        ASSERT_TRUE(Frames([&] { return isStarted && rooms.IsMaster(); }));
        EXPECT_EQ(rooms.AllProfiles().size(), 10u);
        for (auto& pilot : rooms.AllProfiles()) EXPECT_TRUE(pilot->Aircrafts().at(0)->HasWeapons()) << pilot->Name();
        EXPECT_GT(rooms.RemainingSeconds(), 0);

        int enemy = 0;
        for (auto& pilot : rooms.AllProfiles()) enemy = rooms.IsAlly(pilot->Id()) ? enemy : pilot->Id();
        kills = 0;
        server.SendBattleEvent(BattleEvent::Death, profile.Id());
        server.SendBattleEvent(BattleEvent::Kill, profile.Id(), enemy);
        EXPECT_TRUE(Frames([&] { return kills == 1; }));
        Await(server.OnUserProfileUpdated, [this] { rooms.QuitRoom(); });
        EXPECT_FALSE(rooms.IsInRoom());
    }
    rooms.SearchRandomGame(VessikRoomType::BeginnerTdm);
    rooms.CancelSearch();
    world.Frames(30);
    EXPECT_FALSE(rooms.Initialized());
}

TEST_F(GameClientTest, AnOfflineBattleHasPilotsEventsAndAResult) {
    rooms.StartOffline(VessikRoomType::TeamDeathMatch, "", 0, 0);
    rooms.OnSceneReady();
    EXPECT_TRUE(rooms.Started());
    EXPECT_EQ(rooms.AllProfiles().size(), 10u);
    auto& tables = context.Resolve<TablesManager>();
    for (int team : {0, 1}) {
        rooms.RegisterFakeUser(DynamicServerStub::CreateMothershipPlayer(
            -100 * (team + 1), team, tables.MothershipTable(), tables.StructureTable()));
    }
    auto mothership = rooms.GetPlayer(-100)->Motherships().at(0);
    EXPECT_GT(mothership->Hitpoints(), 0);
    EXPECT_EQ(rooms.GetPlayer(-100)->Structures().size(), size_t(mothership->CannonsCount()));

    DynamicServerStub loop;
    loop.OnBattleEvent.Subscribe(&loop, [&](auto& event) { rooms.GetPlayer(event->Target)->UpdateStatistics(*event); });
    for (BattleEvent event : rooms.BattleEvents()) loop.SendBattleEvent(event, profile.Id());
    EXPECT_GT(rooms.GetPlayerScore(*rooms.GetPlayer()), 0);
    rooms.FinishOffline();
    EXPECT_EQ(rooms.RoundResults()->Outcome, BattleOutcome::Victory);
    rooms.QuitRoom();
}

TEST_F(GameClientTest, QuestsAdvertsNewsAndTheWheelBringRewards) {
    auto& platform = world.AddPart<DesktopPlatform>();
    platform.AddTo(context);
    context.AddInstance(server).As<ICommonNetworkManager>();
    context.Add<AnalyticsService>().Inject<&AnalyticsService::CreatePartners>();
    context.Add<AdvertisementService>().Inject<&AdvertisementService::CreatedDependencies>();
    AddAll<RewardsHolder, QuestService, RouletteService, NotificationBoardService>();
    auto& pending = context.Resolve<RewardsHolder>().PaddingRewards;
    auto& quests = context.Resolve<QuestService>();
    auto& roulette = context.Resolve<RouletteService>();
    auto& news = context.Resolve<NotificationBoardService>();
    auto& adverts = context.Resolve<AdvertisementService>();
    server.Disconnect();  // what the player hears when he comes, these must hear, too
    world.Frame();
    quests.RequestQuests();
    news.RequestEntryList();
    server.GetRouletteItems();
    ASSERT_TRUE(Frames([&] { return quests.DailyQuest() && !news.Entries().empty() && adverts.TicketsLeft() > 0; }));
    ASSERT_TRUE(Frames([&] { return adverts.ProviderIsReady() && !roulette.RouletteRewards().empty(); }));

    auto brings = [&](RewardSource source, const std::function<void()>& action) {
        pending.clear();
        action();
        return Frames([&] { return !pending.empty() && pending[0]->Source == source; });
    };
    auto task = quests.DailyQuest()->Tasks().at(0);
    ASSERT_EQ(task->Status, TaskStatus::Completed) << "he has entered the game";
    EXPECT_TRUE(brings(RewardSource::Quest, [&] { quests.GetTaskReward(task->Key); }));

    auto advert = adverts.TryGetAnyAvailableTemplateFor(AdvertisementTarget::MainMenu);
    ASSERT_TRUE(advert);
    int tickets = adverts.TicketsLeft();
    EXPECT_TRUE(brings(RewardSource::Advertisement, [&] { adverts.ShowAdvertisement(advert, advert->Rewards[0]); }));
    EXPECT_EQ(adverts.TicketsLeft(), tickets - advert->TicketPrice);

    auto entry = std::ranges::find_if(news.Entries(), [](auto& each) { return !each->IsRedundant(); });
    ASSERT_NE(entry, news.Entries().end());
    EXPECT_TRUE(brings(RewardSource::Administrator, [&] { news.TakeReward((*entry)->Id); }));

    EXPECT_TRUE(roulette.Active());
    EXPECT_FALSE(roulette.InAppOffers().empty());
    auto byPrice = [](auto& offer) { return offer->Price; };
    EXPECT_GT(roulette.ShopOffers().size(), 1u);
    EXPECT_TRUE(std::ranges::is_sorted(roulette.ShopOffers(), {}, byPrice));
    EXPECT_TRUE(Await(roulette.OnRouletteRewardReceived, [&] { roulette.SpinRoulette(); }));
}

}  // namespace Corvane::Falvora
