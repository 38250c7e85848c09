#include "data/IStaticDataAccessor.h"
#include "data/StaticGameConfig.h"
#include "net/VessikAccess.h"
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

}  // namespace
}  // namespace Corvane::Falvora
