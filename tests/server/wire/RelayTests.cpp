#include <algorithm>
#include <list>
#include <numeric>
#include <set>

#include "engine/base/Log.h"
#include "net/taurel/TaurelClient.h"
#include "tests/server/LocalServer.h"

namespace Corvane::Falvora::Server {

using namespace Services::Taurel;

static double SecondsNow() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// A player who has joined a battle on both channels.
class Pilot {
public:
    struct Message {
        DataHeader header;
        std::vector<std::uint8_t> payload;
    };

    Pilot(const ServerAddress& server, const std::string& name) : player(server, name), _relay(server.relay) {
        player.SignIn();
        _everybody.insert(this);
    }
    ~Pilot() { _everybody.erase(this); }

    void JoinBattle() {
        player.Tell(Request("RoomSearch").Parameter("room_type", 5));
        _battle = player.WaitFor("RoomJoined")["int_unique_id"];
        player.Tell(Request("RoomLoaded").Parameter("taurel_id", player.Id()));
        player.WaitForRoomEvent(2);
    }
    void Link() {
        link.Connect("127.0.0.1", _relay);
        PooledMessage greeting = link.AllocateMessage();
        greeting->Write(std::int32_t(player.Id()));
        greeting->Write(std::int32_t(_battle));
        link.Send(std::move(greeting), 0, TaurelCommand::HiThere, TaurelFlags::Reliable);
    }

    void Enter() {
        JoinBattle();
        Link();
        WaitFor(TaurelCommand::Welcome);
    }

    void Send(TaurelCommand command, std::uint8_t entity, const std::vector<std::uint8_t>& payload = {},
              TaurelFlags flags = TaurelFlags::Reliable) {
        PooledMessage message = link.AllocateMessage();
        message->WriteBytes(payload);
        link.Send(std::move(message), entity, 1.5f, command, flags);
    }

    /// The id that it gets.
    std::uint8_t Emit(const std::vector<std::uint8_t>& request) {
        Send(TaurelCommand::PleaseEmit, 0, request);
        return WaitFor(TaurelCommand::Emitted).value().header.EntityId;
    }

    /// The next message with this command; others are dropped.
    std::optional<Message> WaitFor(TaurelCommand command, double seconds = 10) {
        for (const double end = SecondsNow() + seconds; SecondsNow() < end;
             std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
            for (Pilot* pilot : _everybody) pilot->link.Iterate();  // what got lost has to go out again
            while (const PooledMessage message = link.DequeueMessage()) {
                const Message received{DataHeader::ReadFrom(*message),
                                       {message->Written().begin() + 13, message->Written().end()}};
                if (received.header.Command == command) return received;
            }
        }
        return std::nullopt;
    }

    TestPlayer player;
    TaurelClient link{SecondsNow};

private:
    inline static std::set<Pilot*> _everybody;
    const int _relay;
    int _battle = 0;
};

static std::vector<std::uint8_t> StateAt(float x) {
    Services::Taurel::MessageBuffer state(36);
    for (const float value : {x, 1000.0f, 0.0f, 0.0f, 90.0f, 0.0f, 1.5f, 800.0f, 100.0f}) state.Write(value);
    return {state.Written().begin(), state.Written().end()};
}

static std::vector<std::uint8_t> Joined(std::initializer_list<std::vector<std::uint8_t>> parts) {
    std::vector<std::uint8_t> all;
    for (const auto& part : parts) all.insert(all.end(), part.begin(), part.end());
    return all;
}

static std::vector<std::uint8_t> Numbers(std::initializer_list<std::int32_t> numbers) {
    Services::Taurel::MessageBuffer buffer(64);
    for (const std::int32_t number : numbers) buffer.Write(number);
    return {buffer.Written().begin(), buffer.Written().end()};
}

class BattleRelay : public ServerTest {
protected:
    /// What the game of its pilot asks for.
    static std::vector<std::uint8_t> AircraftOf(int participant, std::uint8_t type = 0) {
        return Joined({{9, type}, Numbers({participant, 2}), StateAt(1)});
    }
};

TEST_F(BattleRelay, KeepsABattleTogetherOnABadLine) {
    options.faults = {5, 20, 0.1, 0.1};
    Start();
    Pilot ada(Address(), "ada"), bob(Address(), "bob");
    ada.JoinBattle();
    ada.Link();
    EXPECT_EQ(ada.WaitFor(TaurelCommand::Welcome).value().payload, std::vector<std::uint8_t>{0});

    // One's own aircraft, a missile, and a mothership that belongs to nobody.
    constexpr int Ship = -10;
    const auto aircraftRequest = AircraftOf(ada.player.Id()), shipRequest = AircraftOf(Ship, 2);
    ada.Send(TaurelCommand::PleaseEmit, 0, aircraftRequest);
    const auto aircraft = ada.WaitFor(TaurelCommand::Emitted).value();
    EXPECT_EQ(aircraft.payload, Joined({Numbers({ada.player.Id(), ada.player.Id()}), aircraftRequest}));
    ada.Send(TaurelCommand::PleaseEmitOwnerless, 0, shipRequest);
    const auto mothership = ada.WaitFor(TaurelCommand::Emitted).value();
    EXPECT_EQ(mothership.payload, Joined({Numbers({0, ada.player.Id()}), shipRequest}));
    for (float x = 2; x <= 30; ++x)
        ada.Send(TaurelCommand::ObjectState, aircraft.header.EntityId, StateAt(x), TaurelFlags::None);
    ada.Send(TaurelCommand::MothershipWeakened, mothership.header.EntityId);
    ada.Send(TaurelCommand::PleaseDestroy, ada.Emit(AircraftOf(ada.player.Id(), 1)));
    ada.WaitFor(TaurelCommand::Destroyed);  // so all of that has arrived
    ada.Send(TaurelCommand::Spawn, aircraft.header.EntityId);
    ASSERT_FALSE(ada.WaitFor(TaurelCommand::Spawn, 0.3)) << "nothing comes back to its sender";

    // Bob comes later: he gets everything in order, with its newest state and nobody's request.
    bob.JoinBattle();
    bob.Link();
    EXPECT_EQ(bob.WaitFor(TaurelCommand::Welcome).value().payload, std::vector<std::uint8_t>{2});
    const auto introduced = bob.WaitFor(TaurelCommand::Emitted).value();
    EXPECT_EQ(introduced.header.EntityId, aircraft.header.EntityId);
    const std::vector<std::uint8_t> owners(introduced.payload.begin(), introduced.payload.begin() + 8);
    EXPECT_EQ(owners, Numbers({ada.player.Id(), 0}));
    Services::Taurel::MessageBuffer state(
        std::vector<std::uint8_t>(introduced.payload.begin() + 18, introduced.payload.end()));
    EXPECT_GT(state.ReadFloat(), 20.0f) << "a resting object sends nothing more";
    EXPECT_EQ(bob.WaitFor(TaurelCommand::Emitted).value().header.EntityId, mothership.header.EntityId);
    EXPECT_EQ(bob.WaitFor(TaurelCommand::MothershipWeakened).value().header.EntityId, mothership.header.EntityId);

    // Bob's hit reaches Ada; a hit in her name, one that heals, and a state of her aircraft, do not.
    const auto hit = [](int attacker) { return Joined({Numbers({attacker, 12}), {0, 0, 200, 66}, {1, 0}}); };
    bob.Send(TaurelCommand::Hit, aircraft.header.EntityId, hit(ada.player.Id()));
    bob.Send(TaurelCommand::ObjectState, aircraft.header.EntityId, StateAt(-1), TaurelFlags::None);
    bob.Send(TaurelCommand::PleaseDestroy, mothership.header.EntityId);
    const auto healing = Joined({Numbers({bob.player.Id(), 12}), {0, 0, 200, 194}, {1, 0}});
    bob.Send(TaurelCommand::Hit, aircraft.header.EntityId, healing);
    bob.Send(TaurelCommand::Hit, aircraft.header.EntityId, hit(bob.player.Id()));
    EXPECT_EQ(ada.WaitFor(TaurelCommand::Hit).value().payload, hit(bob.player.Id()));

    // Ada leaves: her aircraft goes, the mothership stays, and only then does Bob hear it from the game server.
    ada.player.Tell(Request("RoomQuit"));
    EXPECT_EQ(bob.WaitFor(TaurelCommand::Destroyed).value().header.EntityId, aircraft.header.EntityId);
    EXPECT_EQ(bob.player.WaitForRoomEvent(8)["id"], ada.player.Id());
    EXPECT_EQ(bob.player.WaitFor("MasterClientUpdate")["user_id"], bob.player.Id());
    bob.Send(TaurelCommand::PleaseDestroy, mothership.header.EntityId);
    EXPECT_EQ(bob.WaitFor(TaurelCommand::Destroyed).value().header.EntityId, mothership.header.EntityId)
        << "the new master may";
}

TEST_F(BattleRelay, NobodyEndsTheBattleForTheOthers) {
    Start();
    Pilot ada(Address(), "ada"), bob(Address(), "bob");
    for (Pilot* pilot : {&ada, &bob}) pilot->Enter();
    const std::uint8_t aircraft = bob.Emit(AircraftOf(bob.player.Id()));

    // What is the server's to say isn't passed on.
    bob.Send(TaurelCommand::ObjectState, aircraft, StateAt(2), TaurelFlags::Refused);
    bob.Send(TaurelCommand::ObjectState, aircraft, StateAt(3), TaurelFlags::None);
    const auto state = ada.WaitFor(TaurelCommand::ObjectState);
    ASSERT_TRUE(state);
    EXPECT_EQ(state->header.Flags, TaurelFlags::None);
}

TEST_F(BattleRelay, WhoComesLaterWaitsForNothingAndFindsRoom) {
    Start();
    Pilot ada(Address(), "ada"), bob(Address(), "bob");
    ada.Enter();
    // The first can have most: things of the map's own, ships, rockets.
    constexpr int Ship = -10, AllIds = 255, Static = 50, Ships = 50, Rockets = 100;
    std::vector<std::uint8_t> ids(Static + 1, Static);  // their count, then they
    std::iota(ids.begin() + 1, ids.end(), std::uint8_t(1));
    ada.Send(TaurelCommand::PleaseAssignStaticEntities, 0, ids);
    const auto takeAll = [](Pilot& pilot) {
        for (int count = 0; count < AllIds; ++count) {
            pilot.Send(TaurelCommand::PleaseEmitOwnerless, 0, AircraftOf(Ship, 2));
            pilot.Send(TaurelCommand::PleaseEmit, 0, AircraftOf(pilot.player.Id(), 1));
        }
        pilot.Send(TaurelCommand::PleaseEmit, 0, AircraftOf(pilot.player.Id()));
    };
    const auto hasAircraft = [](Pilot& pilot) {
        const auto request = AircraftOf(pilot.player.Id());
        while (const auto emitted = pilot.WaitFor(TaurelCommand::Emitted, 2))
            if (std::ranges::equal(std::span(emitted->payload).subspan(8), request)) return true;
        return false;
    };
    takeAll(ada);
    ASSERT_TRUE(hasAircraft(ada));

    bob.JoinBattle();
    bob.Link();
    EXPECT_EQ(bob.WaitFor(TaurelCommand::Welcome).value().payload, std::vector<std::uint8_t>{Ships + Rockets + 1})
        << "nobody tells of what the map has itself";
    takeAll(bob);
    EXPECT_TRUE(hasAircraft(bob));
}

TEST_F(BattleRelay, TheMapNamesItsOwnThingsOnlyOnce) {
    Start();
    Pilot ada(Address(), "ada");
    ada.Enter();
    constexpr int AllIds = 255, AtOnce = 85;
    for (int first = 1; first < AllIds; first += AtOnce) {
        std::vector<std::uint8_t> ids(AtOnce + 1, AtOnce);
        std::iota(ids.begin() + 1, ids.end(), std::uint8_t(first));
        ada.Send(TaurelCommand::PleaseAssignStaticEntities, 0, ids);
        for (const std::uint8_t id : std::span(ids).subspan(1)) ada.Send(TaurelCommand::PleaseDestroy, id);
    }
    EXPECT_NE(ada.Emit(AircraftOf(ada.player.Id())), 0) << "an id is left for her";
}

TEST_F(BattleRelay, TheMastersPilotsTakeNobodysRockets) {
    Start();
    Pilot ada(Address(), "ada"), bob(Address(), "bob"), eve(Address(), "eve");
    for (Pilot* pilot : {&ada, &bob}) pilot->Enter();
    constexpr int FirstPilot = 1'000'000'001, Pilots = 9, Ship = -10, Salvo = 45;
    for (int count = 0; count < 100; ++count) ada.Send(TaurelCommand::PleaseEmitOwnerless, 0, AircraftOf(Ship, 2));
    for (int count = 0; count < 20 * Pilots; ++count)
        ada.Send(TaurelCommand::PleaseEmit, 0, AircraftOf(FirstPilot + count % Pilots, 1));
    for (int count = 0; count < Salvo; ++count) bob.Send(TaurelCommand::PleaseEmit, 0, AircraftOf(bob.player.Id(), 1));
    while (bob.WaitFor(TaurelCommand::Emitted, 0.5)) continue;

    eve.Enter();
    int rockets = 0;
    while (const auto emitted = eve.WaitFor(TaurelCommand::Emitted, 0.5))
        rockets += std::ranges::equal(std::span(emitted->payload).first(4), Numbers({bob.player.Id()}));
    EXPECT_EQ(rockets, Salvo);
}

TEST_F(BattleRelay, EveryRocketOfASalvoFlies) {
    Start();
    Pilot ada(Address(), "ada"), bob(Address(), "bob");
    for (Pilot* pilot : {&ada, &bob}) pilot->Enter();
    constexpr int Rockets = 70;  // of the quickest launcher and those that he fires next
    for (int count = 0; count < Rockets; ++count)
        ada.Send(TaurelCommand::PleaseEmit, 0, AircraftOf(ada.player.Id(), 1));
    EXPECT_FALSE(bob.WaitFor(TaurelCommand::Destroyed, 1));
}

TEST_F(BattleRelay, APilotHasOneAircraftAtATime) {
    Start();
    Pilot ada(Address(), "ada"), bob(Address(), "bob");
    for (Pilot* pilot : {&ada, &bob}) pilot->Enter();
    const std::uint8_t first = bob.Emit(AircraftOf(bob.player.Id())), second = bob.Emit(AircraftOf(bob.player.Id()));
    EXPECT_EQ(ada.WaitFor(TaurelCommand::Destroyed).value().header.EntityId, first);
    bob.Send(TaurelCommand::Spawn, second);
    EXPECT_TRUE(ada.WaitFor(TaurelCommand::Spawn));
}

TEST_F(BattleRelay, OnlyTheMasterLeavesAnythingBehind) {
    Start();
    Pilot ada(Address(), "ada"), bob(Address(), "bob");
    for (Pilot* pilot : {&ada, &bob}) pilot->Enter();
    constexpr int SomePilot = 1'000'000'005, Ship = -10;  // the first pilots have made room
    bob.Send(TaurelCommand::PleaseEmit, 0, AircraftOf(SomePilot));
    bob.Send(TaurelCommand::PleaseEmitOwnerless, 0, AircraftOf(Ship, 2));
    bob.Send(TaurelCommand::PleaseEmitOwnerless, 0, AircraftOf(bob.player.Id()));
    bob.Send(TaurelCommand::PleaseEmit, 0, AircraftOf(bob.player.Id()));
    const auto first = ada.WaitFor(TaurelCommand::Emitted).value();
    EXPECT_EQ(first.payload, Joined({Numbers({bob.player.Id(), bob.player.Id()}), AircraftOf(bob.player.Id())}));
}

TEST_F(BattleRelay, WhoeverIsHitMayTellIt) {
    Start();
    Pilot ada(Address(), "ada"), bob(Address(), "bob");
    for (Pilot* pilot : {&ada, &bob}) pilot->Enter();
    const std::uint8_t aircraft = bob.Emit(AircraftOf(bob.player.Id()));
    constexpr int Ship = -10, Gun = 12;  // which he may have steered himself until a moment ago
    const auto hit = Joined({Numbers({Ship, Gun}), {0, 0, 200, 66}, {1, 0}});
    bob.Send(TaurelCommand::Hit, aircraft, hit);
    const auto told = ada.WaitFor(TaurelCommand::Hit, 2);
    ASSERT_TRUE(told);
    EXPECT_EQ(told->payload, hit);
}

TEST_F(BattleRelay, WhoSendsMoreThanOthersCanTakeIsTheOneToGo) {
    Start();
    Pilot ada(Address(), "ada"), bob(Address(), "bob");
    for (Pilot* pilot : {&ada, &bob}) pilot->Enter();
    const std::uint8_t aircraft = ada.Emit(AircraftOf(ada.player.Id()));
    constexpr int PlayerLeft = 8;
    ada.player.WaitForRoomEvent(PlayerLeft);  // the computer pilot whose place Bob has taken

    const auto hit = Joined({Numbers({bob.player.Id(), 12}), {0, 0, 128, 63}, {1, 0}});
    Kite::LogCapture log;
    for (int greeting = 0; greeting < 10; ++greeting) {  // a new one gives no new allowance
        for (int count = 0; count < 400; ++count) bob.Send(TaurelCommand::Hit, aircraft, hit);
        bob.link.Disconnect();
        bob.Link();
    }
    EXPECT_EQ(ada.player.WaitForRoomEvent(PlayerLeft)["id"], bob.player.Id());
    ada.Send(TaurelCommand::PleaseDestroy, aircraft);
    EXPECT_TRUE(ada.WaitFor(TaurelCommand::Destroyed)) << "she is still there";
}

TEST_F(BattleRelay, SeveralTogetherThrowNobodyOut) {
    options.faults.loss = 0.05;  // what follows a lost one has to wait
    Start();
    Pilot ada(Address(), "ada");
    ada.Enter();
    const std::uint8_t aircraft = ada.Emit(AircraftOf(ada.player.Id()));
    constexpr int FromEach = 780;
    std::list<Pilot> guests;
    for (const char* name : {"bob", "eve", "ian", "kim", "lea"}) guests.emplace_back(Address(), name).Enter();
    for (Pilot& guest : guests) {
        const auto hit = Joined({Numbers({guest.player.Id(), 12}), {0, 0, 128, 63}, {1, 0}});
        for (int count = 0; count < FromEach; ++count) guest.Send(TaurelCommand::Hit, aircraft, hit);
    }
    int hits = 0;
    while (ada.WaitFor(TaurelCommand::Hit, 2)) ++hits;
    EXPECT_EQ(hits, std::ssize(guests) * FromEach);
}

TEST_F(BattleRelay, WhatTheMasterSteersWaitsForTheNextOne) {
    Start();
    Pilot ada(Address(), "ada"), bob(Address(), "bob");
    for (Pilot* pilot : {&ada, &bob}) pilot->Enter();
    constexpr int SomePilot = 1'000'000'005, Ship = -10;  // the first pilots have made room
    const std::uint8_t own = ada.Emit(AircraftOf(ada.player.Id())), pilots = ada.Emit(AircraftOf(SomePilot));
    ada.Send(TaurelCommand::PleaseEmitOwnerless, 0, AircraftOf(Ship, 2));
    const std::uint8_t ship = ada.WaitFor(TaurelCommand::Emitted).value().header.EntityId;
    ada.Send(TaurelCommand::PleaseEmitOwnerless, 0, AircraftOf(ada.player.Id(), 1));  // her rocket is never nobody's
    ada.Send(TaurelCommand::PleaseDestroy, ship);
    EXPECT_EQ(bob.WaitFor(TaurelCommand::Destroyed).value().header.EntityId, ship);

    // However bad Bob's line is, he hears at once that it is his turn. Ada is back before he has heard all.
    bob.link.Disconnect();
    ada.player.Tell(Request("RoomSearch").Parameter("room_type", 5));
    ada.player.WaitFor("RoomJoined");
    EXPECT_EQ(bob.player.WaitFor("MasterClientUpdate")["user_id"], bob.player.Id());
    EXPECT_EQ(bob.player.WaitFor("BotsEvent")["data"]["bots"].size(), 9u);

    // What has fallen is announced, too, so that nobody makes it again.
    bob.Link();
    EXPECT_EQ(bob.WaitFor(TaurelCommand::Welcome).value().payload, std::vector<std::uint8_t>{2});
    EXPECT_EQ(bob.WaitFor(TaurelCommand::Emitted).value().header.EntityId, ship);
    EXPECT_EQ(bob.WaitFor(TaurelCommand::Destroyed).value().header.EntityId, ship);
    const auto left = bob.WaitFor(TaurelCommand::Emitted).value();
    EXPECT_EQ(left.header.EntityId, pilots) << "not Ada's own, " << int(own);
    EXPECT_EQ(std::vector(left.payload.begin(), left.payload.begin() + 8), Numbers({0, 0}));
    bob.Send(TaurelCommand::PleaseDestroy, pilots);
    EXPECT_EQ(bob.WaitFor(TaurelCommand::Destroyed).value().header.EntityId, pilots) << "he may";
}

TEST_F(BattleRelay, AnEntityJumpsForEverybodyOnRequest) {
    options.testCommands = true;
    Start();
    Pilot ada(Address(), "ada");
    ada.JoinBattle();
    ada.Link();
    ada.WaitFor(TaurelCommand::Welcome);
    ada.player.Tell(Request("TestTeleport").Parameter("entity_id", 7).Parameter("milliseconds", 2500));
    const auto jump = ada.WaitFor(TaurelCommand::PrepareTeleport).value();
    EXPECT_EQ(jump.header.EntityId, 7);
    EXPECT_EQ(jump.payload, (std::vector<std::uint8_t>{0, 0, 32, 64}));
}

}  // namespace Corvane::Falvora::Server
