#include "net/TaurelService.h"

#include <limits>
#include <set>

#include "engine/base/Crypto.h"
#include "tests/battle/TestEntities.h"
#include "tests/net/NetworkFixtures.h"

namespace Corvane::Falvora {

using Taurel::TaurelCommand;
using Taurel::TaurelFlags;

namespace {

constexpr int Me = 42, Room = 7, Other = 9;

/// The service, and a battle server that this test plays by hand. Frames take 50 ms.
class BattleServiceTest : public testing::Test {
protected:
    BattleServiceTest() {
        server.Bind("127.0.0.1", 0);
        service.OnCommandReceived.Subscribe(
            &service, [this](Taurel::MessageBuffer&, std::uint8_t id, TaurelCommand command, float) {
                commands.emplace_back(id, command);
            });
        service.OnFailed.Subscribe(&service, [this](const std::string& reason) { failures.push_back(reason); });
    }
    ~BattleServiceTest() override { service.Dispose(); }

    void Connect() {
        service.Connect("127.0.0.1", server.Port(), Me, Room);
        ASSERT_EQ(Received(), "01 time0 0 HiThere 2a00000007000000");
    }
    void Join(std::uint8_t existingEntities = 1) {
        Connect();
        Answer(TaurelCommand::Welcome, 0, {existingEntities});
    }

    /// The next datagram that carries data: flags, entity, command and payload. Acknowledges it.
    std::string Received() {
        for (int i = 0; i < 60; ++i) {
            std::vector<std::uint8_t> bytes(256);
            auto length = server.ReceiveFrom(bytes, client, 0.005f);
            world.Frame(length ? 0 : 0.05f);
            if (!length || *length < Taurel::ProtocolOffsets::HEADER_LENGTH) continue;
            bytes.resize(*length);
            Taurel::MessageBuffer message(bytes);
            auto header = Taurel::DataHeader::ReadFrom(message);
            bool isReliable = Has(header.Flags, TaurelFlags::Reliable);
            if (isReliable) server.SendTo(Taurel::MakeAcknowledgement(TaurelFlags::Acknowledge, header.Order), client);
            if (isReliable && !heard.insert(header.Order).second) continue;  // sent again
            return ToHex({bytes.data() + 2, 1}) + (header.Time == 0 ? " time0 " : " ") +
                   std::to_string(header.EntityId) + " " + EnumToText(header.Command) + " " +
                   ToHex({bytes.data() + 13, bytes.size() - 13});
        }
        return "nothing";
    }

    /// The same without the states.
    std::string ReceivedCommand() {
        std::string datagram = Received();
        while (datagram.starts_with("00")) datagram = Received();
        return datagram;
    }

    void Post(TaurelCommand command, std::uint8_t entity, const std::vector<std::uint8_t>& payload,
              std::uint32_t time = 12345) {
        Taurel::MessageBuffer message(128);
        Taurel::DataHeader{TaurelFlags::Reliable, ++order, time, entity, command}.WriteTo(message);
        message.WriteBytes(payload);
        server.SendTo(message.Written(), client);
    }
    /// Sends a reliable message and runs frames until the service has dealt with it.
    void Answer(TaurelCommand command, std::uint8_t entity, const std::vector<std::uint8_t>& payload,
                std::uint32_t time = 12345) {
        Post(command, entity, payload, time);
        std::size_t before = commands.size();
        ASSERT_TRUE(FramesUntil(world, [&] { return commands.size() > before; }, 0));
    }

    /// Announces what was asked for, as `Received` has told it.
    void Confirm(const std::string& request, std::uint8_t entity) {
        std::vector<std::uint8_t> answer = Announcement(Me, Me, {});
        answer.resize(8);
        for (std::size_t i = request.rfind(' ') + 1; i < request.size(); i += 2)
            answer.push_back(std::uint8_t(std::stoi(request.substr(i, 2), nullptr, 16)));
        Answer(TaurelCommand::Emitted, entity, answer);
    }

    /// What the server announces: owner, creator and the request itself.
    static std::vector<std::uint8_t> Announcement(int owner, int creator, const Vector3& position) {
        Taurel::MessageBuffer payload(100);
        payload.Write(std::int32_t(owner));
        payload.Write(std::int32_t(creator));
        payload.Write(std::uint8_t(1));
        payload.Write(std::uint8_t(3));  // creation data
        payload.Write(position);
        payload.Write(Vector3(0, 90, 0));
        payload.Write(12.0f);
        return {payload.Written().begin(), payload.Written().end()};
    }
    /// What its writer says of it.
    static void Tell(TaurelEntity& entity, float time, float z, float x = 0) {
        Taurel::MessageBuffer state(28);
        state.Write(Vector3(x, 0, z));
        state.Write(ZeroVector);
        state.Write(time);
        entity.ReceivePacket(state, TaurelCommand::ObjectState, time);
    }

    TestWorld world;
    Updater& updater = world.Create("Updater").Add<Updater>();
    UdpSocket server;
    UdpAddress client;
    std::uint32_t order = 0;
    std::set<std::uint32_t> heard;
    TaurelService service{updater};
    TestEntities entities{world, service};
    std::vector<std::pair<int, TaurelCommand>> commands;
    std::vector<std::string> failures;
};

}  // namespace

TEST_F(BattleServiceTest, TheWelcomeSetsTheBattleClock) {
    float heard = 0;
    service.OnCommandReceived.Subscribe(&service, [&](auto&&...) { heard = service.BattleTime(); });
    Connect();
    Answer(TaurelCommand::Welcome, 0, {0}, 600'000);
    EXPECT_EQ(service.Status(), Taurel::TaurelStatus::Joined);
    EXPECT_EQ(heard, 600) << "what its listeners make carries the right time";
    world.Frame(2);
    EXPECT_EQ(service.BattleTime(), 602);
}

TEST_F(BattleServiceTest, WhoLeavesTakesOnlyHisOwnAlong) {
    Join();
    service.Instantiate(2, -10, 5, ZeroVector, NoRotation, true);
    Confirm(Received(), 5);
    service.Instantiate(0, Me, 5, ZeroVector, NoRotation, false);
    Confirm(ReceivedCommand(), 6);
    constexpr int ComputerPilot = 900'001;
    service.Instantiate(0, ComputerPilot, 5, ZeroVector, NoRotation, false);
    Confirm(ReceivedCommand(), 7);
    service.Disconnect();
    EXPECT_EQ(ReceivedCommand(), "01 6 PleaseDestroy ");
    EXPECT_EQ(ReceivedCommand(), "nothing");
}

TEST_F(BattleServiceTest, AnnouncesWhatIsCreatedHereAndSendsItsStates) {
    Join();
    SceneObject& object = service.Instantiate(2, Me, 5, {1, 2, 3}, NoRotation, false);
    auto* entity = object.Get<TaurelEntity>();
    EXPECT_TRUE(entity->IsOwnedByClient());
    entity->SendCommand(TaurelCommand::Spawn);  // not confirmed yet

    std::string request = Received();
    ASSERT_EQ(request.substr(0, 36), "01 0 PleaseEmit 09022a00000005000000");
    Confirm(request, 5);
    EXPECT_EQ(service.GetEntity(5), entity);
    EXPECT_EQ(Received(), "01 5 Spawn ");

    // An object that rests is told for another second, then no more until it moves.
    EXPECT_EQ(Received().substr(0, 41), "00 5 ObjectState 0000803f0000004000004040");
    while (Received() != "nothing") {
    }
    object.SetPosition({4, 2, 3});
    EXPECT_EQ(Received().substr(0, 25), "00 5 ObjectState 00008040");

    // Nobody else moves it.
    Tell(*entity, service.BattleTime(), 700);
    EXPECT_EQ(object.Position(), Vector3(4, 2, 3));

    // Whoever destroys it without asking makes the others lose it, too.
    object.Destroy();
    EXPECT_EQ(Received(), "01 5 PleaseDestroy ");
    Answer(TaurelCommand::Destroyed, 5, {});
    EXPECT_EQ(service.GetEntity(5), nullptr);
    EXPECT_EQ(entities.destroyed, 1);
}

TEST_F(BattleServiceTest, ShowsWhatOthersCreate) {
    Join();
    LogCapture log;
    Answer(TaurelCommand::Emitted, 5, Announcement(Other, Other, {10, 0, 0}));
    TaurelEntity* entity = service.GetEntity(5);
    ASSERT_TRUE(entity);
    EXPECT_EQ(entities.remoteKinds, std::vector<int>{3});
    EXPECT_EQ(entity->OwnerId(), Other);
    EXPECT_EQ(entity->Object().Position(), Vector3(10, 0, 0));
    EXPECT_NEAR(entity->Object().Forward().x, 1, 1e-5f);

    Answer(TaurelCommand::Emitted, 5, Announcement(Other, Other, {11, 0, 0}));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Entity 5 exists in array. Probably was already crated."));
    EXPECT_EQ(service.GetEntity(5), entity);

    int hits = 0;
    entity->OnCommandReceived.Subscribe(entity, [&](Taurel::MessageBuffer&, TaurelCommand) { ++hits; });
    Answer(TaurelCommand::Hit, 5, {1});
    Answer(TaurelCommand::Hit, 6, {1});
    EXPECT_EQ(hits, 1);

    service.Disconnect();
    EXPECT_EQ(service.GetEntity(5), nullptr);
    EXPECT_EQ(Received(), "nothing") << "it wasn't ours to destroy";
}

TEST_F(BattleServiceTest, AnEntityWaitsWithAllThatConcernsItUntilItsOwnerIsKnown) {
    bool hasCaughtUp = false;
    service.OnCaughtUp.Subscribe(&service, [&] { hasCaughtUp = true; });
    entities.areOwnersKnown = false;
    Join(3);
    for (std::uint8_t id : {5, 6}) {
        Post(TaurelCommand::Emitted, id, Announcement(Other, Other, {}));
        Post(TaurelCommand::Spawn, id, {});
    }
    Post(TaurelCommand::Destroyed, 6, {});
    Answer(TaurelCommand::PingReport, 0, {});
    EXPECT_TRUE(entities.remoteKinds.empty());
    EXPECT_FALSE(hasCaughtUp);
    Post(TaurelCommand::Emitted, 6, Announcement(Other, Other, {}));  // another one under this id
    Answer(TaurelCommand::PingReport, 0, {});
    EXPECT_TRUE(hasCaughtUp) << "nobody stays on the loading screen for a name";

    commands.clear();
    entities.areOwnersKnown = true;
    world.Frame();
    using enum TaurelCommand;
    EXPECT_EQ(commands, (std::vector<std::pair<int, TaurelCommand>>{{5, Emitted}, {5, Spawn}, {6, Emitted}}));
    EXPECT_EQ(entities.destroyed, 0);

    // It is shown where it is by now, not on its way there.
    Tell(*service.GetEntity(5), service.BattleTime(), 700);
    world.Frame(0.01f);
    EXPECT_EQ(service.GetEntity(5)->Object().Position().z, 700);
}

TEST_F(BattleServiceTest, AnothersObjectGlidesAlongItsStatesAndSoonStopsWithoutThem) {
    constexpr float Speed = 200, Frame = 1.0f / 64;
    Join();
    Answer(TaurelCommand::Emitted, 5, Announcement(Other, Other, {}));
    TaurelEntity& entity = *service.GetEntity(5);
    const auto shown = [&] { return entity.Object().Position().z; };
    const auto tell = [&](float time, float z) { Tell(entity, time, z); };

    float newest = 0;
    for (int frame = 0; frame < 320; ++frame) {
        const float time = service.BattleTime() - 0.1f, before = shown();
        const bool isLost = frame % 77 == 0;
        if (frame % 7 == 0 && !isLost) tell(time, newest = Speed * (time - 12));
        if (frame == 200) tell(time - 1, -5000);  // overtaken
        world.Frame(Frame);
        ASSERT_LT(shown() - before, 2 * Speed * Frame) << "frame " << frame;
        if (frame > 100) ASSERT_NEAR(shown() - before, Speed * Frame, 0.25f * Speed * Frame) << "frame " << frame;
    }
    world.Frames(64, Frame);
    EXPECT_NEAR(shown(), newest + 0.2f * Speed, 0.1f);

    // After a teleport what was written before it doesn't count, and the next state is shown at once.
    Taurel::MessageBuffer teleport(4);
    teleport.Write(service.BattleTime());
    entity.ReceivePacket(teleport, TaurelCommand::PrepareTeleport, 0);
    tell(service.BattleTime() - 0.01f, 1);
    EXPECT_GT(shown(), newest);
    tell(service.BattleTime(), -700);
    EXPECT_EQ(shown(), -700);
}

TEST_F(BattleServiceTest, AFastObjectNeverLeapsOnASlowMachine) {
    constexpr float Speed = 600, Frame = 1.0f / 20;
    struct : IUpdatable, Tracked {
        std::function<void()> tell = [] {};
        void Update(float) override { tell(); }
    } link;
    updater.StartUpdate(&link);  // states arrive after the time has moved on, and before the objects have
    Join();
    Answer(TaurelCommand::Emitted, 5, Announcement(Other, Other, {}));
    TaurelEntity& entity = *service.GetEntity(5);
    for (int frame = 0; frame < 200; ++frame) {
        link.tell = [&] {
            const float time = service.BattleTime() - 0.1f;
            if (frame % 2 == 0) Tell(entity, time, Speed * (time - 12));
        };
        const float before = entity.Object().Position().z;
        world.Frame(Frame);
        const float way = entity.Object().Position().z - before;
        if (frame > 20) ASSERT_NEAR(way, Speed * Frame, 0.25f * Speed * Frame) << "frame " << frame;
    }
}

TEST_F(BattleServiceTest, WhatHasTurnedWhileItsStatesWereLostGlidesBackToItsWay) {
    constexpr float Speed = 500, Frame = 1.0f / 20, Turn = 14;
    Join();
    Answer(TaurelCommand::Emitted, 5, Announcement(Other, Other, {}));
    TaurelEntity& entity = *service.GetEntity(5);
    for (int frame = 0; frame < 80; ++frame) {
        const float time = service.BattleTime() - 0.1f;
        const bool isLost = time > Turn && time < Turn + 0.3f;
        if (frame % 2 == 0 && !isLost)
            Tell(entity, time, Speed * (std::min(time, Turn) - 12), Speed * std::max(time - Turn, 0.0f));
        const Vector3 before = entity.Object().Position();
        world.Frame(Frame);
        if (frame > 20) ASSERT_LT(Distance(entity.Object().Position(), before), 2 * Speed * Frame) << "frame " << frame;
    }
    EXPECT_NEAR(entity.Object().Position().z, Speed * (Turn - 12), 1);
}

TEST_F(BattleServiceTest, AnothersObjectNeverTurnsBackWhenItsWriterHasPaused) {
    constexpr float Speed = 200, Frame = 1.0f / 64;
    Join();
    Answer(TaurelCommand::Emitted, 5, Announcement(Other, Other, {}));
    TaurelEntity& entity = *service.GetEntity(5);
    for (int frame = 0; frame < 1000; ++frame) {
        const float time = service.BattleTime() - 0.1f, before = entity.Object().Position().z;
        const bool isPause = frame > 200 && frame < 700;
        if (frame % 7 == 0 && !isPause) Tell(entity, time, Speed * (time - 12));
        world.Frame(Frame);
        ASSERT_GE(entity.Object().Position().z, before) << "frame " << frame;
    }
    EXPECT_NEAR(entity.Object().Position().z, Speed * (service.BattleTime() - 12), 0.5f * Speed);
}

TEST_F(BattleServiceTest, AnothersObjectFliesOnWhenSomebodyWhoseClockIsBehindTakesItOver) {
    constexpr float Speed = 200, Frame = 0.05f, Behind = 6;
    Join();
    Answer(TaurelCommand::Emitted, 5, Announcement(Other, Other, {}));
    TaurelEntity& entity = *service.GetEntity(5);
    for (int frame = 0; frame < 200; ++frame) {
        const float time = service.BattleTime() - 0.1f;
        Tell(entity, frame < 150 ? time : time - Behind, Speed * (time - 12));
        world.Frame(Frame);
    }
    EXPECT_NEAR(entity.Object().Position().z, Speed * (service.BattleTime() - 12), 0.5f * Speed);
}

TEST_F(BattleServiceTest, OnlyAWriterWhoTellsNothingIsSilentHoweverFarHisClockIsBehind) {
    constexpr float Behind = 3, Frame = 0.05f;
    Join();
    Answer(TaurelCommand::Emitted, 5, Announcement(Other, Other, {}));
    TaurelEntity& entity = *service.GetEntity(5);
    world.Frame(Behind);
    for (int frame = 0; frame < 60; ++frame) {
        Tell(entity, service.BattleTime() - Behind, float(frame));
        world.Frame(Frame);
        ASSERT_FALSE(entity.IsSilent()) << "frame " << frame;
    }
    world.Frames(45, Frame);
    EXPECT_TRUE(entity.IsSilent());
}

TEST_F(BattleServiceTest, WhoeverTakesAnObjectOverKnowsHowFastItWas) {
    Join();
    const std::pair<std::vector<Vector2>, std::optional<float>> cases[] = {
        // Time and place of what comes after its first state, which is of time 12.
        {{}, {}},
        {{{12.1f, 20}}, 200},
        {{{12.1f, 20}, {12.3f, 80}}, 300},
        {{{12.1f, 20}, {12.1f, 21}}, 200},   // of one time
        {{{12.1f, 20}, {12.05f, 99}}, 200},  // overtaken
        {{{12.1f, 20}, {22, 30}}, 200},      // its writer has stood still
        {{{12.1f, 0}, {12.2f, 0}}, {}},      // it is about to start
        {{{12.1f, 0}, {12.2f, 3}}, {}},      // it has just done so
    };
    std::uint8_t id = 0;
    for (const auto& [states, expected] : cases) {
        Answer(TaurelCommand::Emitted, ++id, Announcement(Other, Other, {}));
        TaurelEntity& entity = *service.GetEntity(id);
        for (const Vector2& state : states) Tell(entity, state.x, state.y);
        const auto speed = entity.WrittenSpeed();
        EXPECT_EQ(speed.has_value(), expected.has_value()) << int(id);
        EXPECT_NEAR(speed.value_or(0), expected.value_or(0), 0.1f) << int(id);
    }
}

TEST_F(BattleServiceTest, BadMessagesEndNothing) {
    ExpectExceptions();
    Join();
    LogCapture log;
    service.Instantiate(2, Me, 5, ZeroVector, NoRotation, true);
    EXPECT_EQ(Received().substr(0, 24), "01 0 PleaseEmitOwnerless");

    Answer(TaurelCommand::PleaseEmit, 0, {});
    EXPECT_TRUE(log.Has(LogLevel::Error, "Recieved invalid command: PleaseEmit"));
    EXPECT_EQ(commands.back().second, TaurelCommand::PleaseEmit);
    Answer(TaurelCommand::Emitted, 5, Announcement(Me, Me, {}));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Unconfirmed entity not found. EntityId 5, CreatorId 42"));
    Answer(TaurelCommand::Emitted, 6, {1, 2, 3});
    Answer(TaurelCommand::Emitted, 6, Announcement(Other, Other, {std::numeric_limits<float>::infinity(), 0, 0}));
    std::vector<std::uint8_t> cutShort = Announcement(Other, Other, {});
    cutShort.pop_back();
    Answer(TaurelCommand::Emitted, 6, cutShort);
    EXPECT_EQ(log.Count(LogLevel::Error), 5);
    EXPECT_EQ(entities.destroyed, int(entities.remoteKinds.size())) << "nothing half built stays behind";
    EXPECT_EQ(service.GetEntity(6), nullptr);

    Answer(TaurelCommand::Emitted, 6, Announcement(Other, Other, {}));
    EXPECT_TRUE(service.GetEntity(6));
    EXPECT_TRUE(failures.empty());
}

TEST_F(BattleServiceTest, TheFirstInABattleAssignsWhatStandsInTheScene) {
    SceneObject& gate = world.Create("Gate");
    gate.SetPosition({1, 0, 0});
    gate.Add<TaurelSceneEntity>();
    EXPECT_EQ(service.GetEntity(0), gate.Get<TaurelEntity>());
    Join(0);
    EXPECT_EQ(Received(), "01 0 PleaseAssignStaticEntities 0100");
    EXPECT_EQ(Received().substr(0, 25), "01 0 ObjectState 0000803f");

    gate.Destroy();
    world.Frame();
    EXPECT_EQ(service.GetEntity(0), nullptr);
}

TEST_F(BattleServiceTest, TellsWhyTheLinkHasBroken) {
    Join();
    server.SendTo(Taurel::MakeRefusal(), client);
    ASSERT_TRUE(FramesUntil(world, [this] { return !failures.empty(); }));
    EXPECT_EQ(failures.front().rfind("Socket shutdown: ", 0), 0u) << failures.front();
    EXPECT_EQ(service.Status(), Taurel::TaurelStatus::Joined) << "until its owner has noticed";
    service.Disconnect();
    EXPECT_EQ(service.Status(), Taurel::TaurelStatus::Disconnected);

    failures.clear();
    service.Connect("127.0.0.1", server.Port(), Me, Room);  // nobody acknowledges
    for (int i = 0; i < 100 && failures.empty(); ++i) world.Frame(0.16f);
    EXPECT_EQ(failures, std::vector<std::string>{"reliable command timed out"});
}

TEST_F(BattleServiceTest, NoticesACutLineAlsoWithNothingToSend) {
    Join();
    world.Frames(15, 1);
    EXPECT_TRUE(failures.empty());
    world.Frames(11, 1);
    EXPECT_EQ(failures, std::vector<std::string>{"the server is silent"});
}

TEST(MovementHangupValidatorTest, FailsOnceTheReceivedWayIsLongerForTooLong) {
    for (float local : {14.9f, 15.0f}) {
        MovementHangupValidator validator;
        validator.AddRemoteState({25, 0, 0});
        validator.AddLocalState({local, 0, 0});
        int checks = 1;
        while (checks < 20 && validator.Validate()) ++checks;
        EXPECT_EQ(checks, local < 15 ? 11 : 20);
        EXPECT_TRUE(validator.Validate());
    }
}

}  // namespace Corvane::Falvora
