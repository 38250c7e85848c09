#include "battle/modes/MothershipBattle.h"
#include "data/GameServerInterfaces.h"
#include "data/IStaticDataAccessor.h"
#include "data/StaticGameConfig.h"
#include "net/VessikAccess.h"
#include "services/shop/ItemShopManager.h"
#include "tests/server/FaultyLine.h"
#include "tests/server/OnlineBattle.h"

namespace Corvane::Falvora {
namespace {

/// A player whose line to the game server is slower than the one to the battle.
class LateNews : public OnlineBattleTest {
protected:
    Server::FaultyLine& SlowDown(OnlineClient& client) {
        client.game.world.MakeCurrent();
        auto& line =
            client.game.world.AddPart<Server::FaultyLine>(Server::ServerAddress(server->Announcement()).commands);
        const_cast<StaticGameConfig*>(client.Service<IStaticDataAccessor>().GameConfig())->Server.Port = line.Port();
        client.Service<VessikAccess>().Disconnect();  // the next command opens it anew
        return line;
    }
};

TEST_F(LateNews, AnEnemyWhoComesBeforeHisNameIsSeenWithIt) {
    OnlineClient &ada = AddClient(), &bob = AddClient(), &eve = AddClient();
    Server::FaultyLine& line = SlowDown(bob);
    ASSERT_TRUE(Join({&ada, &bob}));

    line.holdsAnswers = true;
    eve.Room().SearchRandomGame(VessikRoomType::BeginnerTdm);
    ASSERT_TRUE(Await([&] { return eve.Player() && ada.UnitOf(eve.Id()); }));
    eve.Player()->IsImmortal = true;
    Play(2);
    EXPECT_FALSE(bob.UnitOf(eve.Id()));

    line.holdsAnswers = false;
    ASSERT_TRUE(PlayUntil([&] { return bob.UnitOf(eve.Id()); }, 1));
    Play(0.5f);
    const auto place = [&](OnlineClient& client) { return client.UnitOf(eve.Id())->Object().Position(); };
    EXPECT_LT(Distance(place(bob), place(ada)), 50);
    ExpectNoErrors();
}

TEST_F(LateNews, WhoComesBackWithAnotherAircraftIsSeenInIt) {
    constexpr int AnvilKey = 1002;
    options.startMoney = 100000;
    OnlineClient &ada = AddClient(), &bob = AddClient(), &eve = AddClient();
    auto& shop = eve.Service<ItemShopManager>();
    auto& profile = eve.Service<PlayerProfile>();
    shop.Buy(*shop.GetMerchandise<Aircraft>(AnvilKey));
    ASSERT_TRUE(Await([&] { return profile.Aircrafts().size() == 2; }));
    Server::FaultyLine& line = SlowDown(bob);
    ASSERT_TRUE(Join({&ada, &bob, &eve}));

    line.holdsAnswers = true;
    eve.Room().QuitRoom();
    ASSERT_TRUE(Await([&] { return eve.Shows(UiPanel::MainMenu); }));
    const auto anvil = profile.Aircrafts().back();
    const auto kit = profile.Kits().front();
    eve.Service<IProfileManager>().SetSlotContent(kit->Id(), 0, anvil->Id());
    ASSERT_TRUE(Await([&] { return kit->Aircraft == anvil; }));
    eve.Room().SearchRandomGame(VessikRoomType::BeginnerTdm);
    ASSERT_TRUE(Await([&] { return eve.Player() && ada.UnitOf(eve.Id()); }));
    Play(1);

    line.holdsAnswers = false;
    ASSERT_TRUE(PlayUntil([&] { return bob.UnitOf(eve.Id()); }, 2));
    EXPECT_EQ(bob.UnitOf(eve.Id())->AircraftData()->Profile()->Key(), AnvilKey);
    ExpectNoErrors();
}

TEST_F(LateNews, WhoSearchesAnewBeforeHeHearsOfTheFirstBattleIsNotLeftLoading) {
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(Join({&ada}));
    bob.Room().SearchRandomGame(VessikRoomType::BeginnerTdm);
    bob.isFrozen = true;  // the answer is still on its way
    Play(0.5f);
    bob.isFrozen = false;
    isLineCut = true;  // and so is what he wants now
    bob.Room().CancelSearch();
    bob.Room().SearchRandomGame(VessikRoomType::BeginnerTdm);
    Play(0.5f);
    isLineCut = false;
    ASSERT_TRUE(Await([&] { return bob.IsInBattle(); }));
    EXPECT_TRUE(PlayUntil([&] { return bob.Player() && ada.UnitOf(bob.Id()); }, 30, Coarse));
    ExpectNoErrors();
}

TEST_F(LateNews, WhoseBattleEndsWhileHeLoadsReadsThatItIsOver) {
    options.testCommands = true;
    OnlineClient &ada = AddClient(), &bob = AddClient();
    ASSERT_TRUE(Join({&ada}));
    bob.Room().OnJoined.Subscribe(&bob.Room(), [&](auto&) { bob.isFrozen = true; });
    bob.Room().SearchRandomGame(VessikRoomType::BeginnerTdm);
    ASSERT_TRUE(Await([&] { return bob.isFrozen; }));
    ada.Service<VessikAccess>().Send(VessikRequest::Command("TestFinish"));
    ASSERT_TRUE(PlayUntil([&] { return ada.Room().Finished(); }, 2));
    bob.isFrozen = false;
    ASSERT_TRUE(Await([&] { return bob.Shows(UiPanel::MainMenu) && bob.Popups().AnyActivePopups(); }));
    EXPECT_EQ(bob.Read("Message"), "This battle is full or over.");
}

TEST_F(LateNews, AMasterWhoHasNotHeardThatAnotherStandsInSeesNothingLeapToAndFro) {
    constexpr int Ship = MothershipBattle::MOTHERSHIP_OWNER_0_ID;
    options.startLevel = 10;
    OnlineClient &ada = AddClient(), &bob = AddClient();
    Server::FaultyLine& line = SlowDown(ada);
    ASSERT_TRUE(Join({&ada}, VessikRoomType::Mothership));
    ASSERT_TRUE(Join({&bob}, VessikRoomType::Mothership));
    ASSERT_TRUE(PlayUntil([&] { return ShipOf(bob, Ship); }, 30, Coarse));
    line.holdsAnswers = true;
    ada.isFrozen = true;
    ASSERT_TRUE(PlayUntil([&] { return bob.Room().IsMaster(); }, 5));
    Play(3);
    ada.isFrozen = false;
    Play(0.5f);

    // Meanwhile a pilot falls, and takes off again.
    const auto isBot = [&](int id) { return bob.Room().GetPlayer(id)->IsBot(); };
    const int pilot = *std::ranges::find_if(bob.Room().OnlinePlayersIDs(), isBot);
    if (Unit* flying = bob.UnitOf(pilot)) flying->Suicide(2);
    Vector3 last = ShipOf(ada, Ship)->Object().Position();
    for (int frame = 0; frame < 300; ++frame) {
        Frame(Fine);
        const Vector3 now = ShipOf(ada, Ship)->Object().Position();
        ASSERT_LT(Distance(now, last), 10) << "frame " << frame;
        last = now;
    }
    EXPECT_TRUE(bob.UnitOf(pilot) && ada.UnitOf(pilot));
    ExpectNoErrors();
}

}  // namespace
}  // namespace Corvane::Falvora
