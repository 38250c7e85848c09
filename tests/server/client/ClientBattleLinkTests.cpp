#include "tests/battle/TestEntities.h"
#include "tests/server/LocalServer.h"

namespace Corvane::Falvora::Server {

using Services::Taurel::TaurelCommand;

namespace {

/// A player in a battle, with the game's own link service.
struct BattlePlayer {
    BattlePlayer(World& world, Updater& updater, const ServerAddress& address, const std::string& name)
        : player(address, name), service(updater), entities(world, service) {
        player.SignIn();
        player.Tell(Request("RoomSearch").Parameter("room_type", 5));
        int battle = player.WaitFor("RoomJoined")["int_unique_id"];
        player.Tell(Request("RoomLoaded").Parameter("taurel_id", player.Id()));
        player.WaitForRoomEvent(2);
        service.Connect("127.0.0.1", address.relay, player.Id(), battle);
    }
    ~BattlePlayer() { service.Dispose(); }

    TestPlayer player;
    TaurelService service;
    TestEntities entities;
};

}  // namespace

class ClientBattleLink : public ServerTest {};

TEST_F(ClientBattleLink, OthersSeeAnAircraftMoveSmoothlyOnABadLine) {
    options.faults = {15, 20, 0.05, 0.05};
    Start();
    World world;  // on the real clock, as the link is
    auto& updater = world.Create("Updater").Add<Updater>();
    BattlePlayer ada(world, updater, Address(), "ada"), bob(world, updater, Address(), "bob");

    auto frames = [&](double seconds, const std::function<bool()>& isDone) {
        auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
        while (std::chrono::steady_clock::now() < end) {
            if (isDone()) return true;
            world.Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(8));
        }
        return false;
    };
    auto isJoined = [](BattlePlayer& one) { return one.service.Status() == Taurel::TaurelStatus::Joined; };
    ASSERT_TRUE(frames(10, [&] { return isJoined(ada) && isJoined(bob); }));

    constexpr float Speed = 200;  // metres a second
    SceneObject& aircraft = ada.service.Instantiate(0, ada.player.Id(), 1, ZeroVector, NoRotation, false);
    auto* entity = aircraft.Get<TaurelEntity>();
    float start = ada.service.BattleTime();
    auto fly = [&] { aircraft.SetPosition({0, 0, Speed * (ada.service.BattleTime() - start)}); };
    ASSERT_TRUE(frames(10, [&] {
        fly();
        return entity->IsConfirmed() && bob.service.GetEntity(entity->EntityId());
    }));
    SceneObject& shown = bob.service.GetEntity(entity->EntityId())->Object();

    frames(0.5, [&] {  // until enough is known of it
        fly();
        return false;
    });

    // Where states get lost it is drawn back a little towards the next one, but it never jumps.
    float last = shown.Position().z, behind = 0;
    frames(3, [&] {
        fly();
        float step = shown.Position().z - last;
        EXPECT_GT(step, -0.02f * Speed);
        EXPECT_LT(step, Speed * (0.05f + 2 * Time::UnscaledDelta()));
        last += step;
        behind = aircraft.Position().z - last;
        return false;
    });
    EXPECT_GT(last, 2 * Speed);
    EXPECT_LT(behind, 0.6f * Speed);

    ada.service.Disconnect();
    EXPECT_TRUE(frames(10, [&] { return bob.entities.destroyed == 1; }));
}

}  // namespace Corvane::Falvora::Server
