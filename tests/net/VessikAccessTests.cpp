#include "engine/base/Crypto.h"
#include "net/NetworkSettings.h"
#include "net/VessikAccess.h"
#include "services/analytics/AnalyticsService.h"
#include "tests/net/NetworkFixtures.h"

namespace Corvane::Falvora {

using namespace Vessik;

namespace {

const std::string Tick = "2 ";
const std::string AuthFrame = R"(0 {"controller":"Auth","params":{"auth_key":"secret"}})";

/// The channel, and a game server that this test plays by hand.
class CommandChannelTest : public testing::Test {
protected:
    CommandChannelTest() {
        key.fill(7);
        staticData.config.emplace();
        staticData.config->Server.IP = "127.0.0.1";
        staticData.config->Server.Port = listener.Port();
        channel.OnError.Subscribe(&channel, [this](VessikError code, const std::string& message) {
            errors.push_back(std::to_string(int(code)) + " " + message);
        });
        channel.OnResponse.Subscribe(&channel, [this](const std::string& action, const Json& data) {
            actions.push_back(action + " " + data.ToString());
        });
        channel.SetCryptoKey(ToBase64(key));
    }
    ~CommandChannelTest() override { channel.Dispose(); }

    bool Frames(const std::function<bool()>& isTrue) { return FramesUntil(world, isTrue); }

    /// The next connection.
    bool Accept() {
        reader.reset();
        std::optional<TcpSocket> caller;
        if (!Frames([&] { return bool(caller = listener.Accept()); })) return false;
        peer = std::move(*caller);
        reader.emplace(peer);
        reader->SetCryptoKey(key);
        return Frames([&] { return channel.State() != VessikConnectionState::Establishing; });
    }

    /// The next frame that the server gets: its flags and its text.
    std::string Received() {
        if (!Frames([&] {
                reader->IterateEncryptedReader();
                return reader->HasDecryptedMessages();
            }))
            return "nothing";
        Packet packet = reader->DequeueDecryptedMessage();
        return std::to_string(packet.Header.HeaderByte()) + " " + packet.Message;
    }

    /// The next that is no sign of life.
    std::string ReceivedCommand() {
        std::string frame = Received();
        while (frame == Tick) {
            Answer("", HeaderFlags::IsSpeedTick);
            frame = Received();
        }
        return frame;
    }

    void SignIn() {
        channel.Authorize("secret", true);
        ASSERT_TRUE(Accept());
        EXPECT_EQ(Received(), AuthFrame);
        Answer(R"({"action":"UpdateProfile","data":{}})");
        ASSERT_TRUE(Frames([&] { return channel.State() == VessikConnectionState::Authorized; }));
    }

    void Answer(std::string_view text, Header header = HeaderFlags::Encrypted) {
        peer.Send(writer.Write(text, header, key));
    }

    TestWorld world;
    Updater& updater = world.Create("Updater").Add<Updater>();
    TcpListener listener{"127.0.0.1", 0};
    TcpSocket peer;
    std::optional<MessageBuffer> reader;
    FrameWriter writer;
    ConnectionKey key;
    OnlyGameConfig staticData;
    NetworkSettings settings;
    AnalyticsService analytics;
    VessikAccess channel{updater, staticData, settings, analytics};
    std::vector<std::string> errors, actions;
};

}  // namespace

TEST_F(CommandChannelTest, SignsInFirstAndAgainAfterALoss) {
    channel.Authorize("secret", true);
    channel.Send(VessikRequest::Command("First"));
    EXPECT_EQ(channel.State(), VessikConnectionState::Establishing);
    ASSERT_TRUE(Accept());
    EXPECT_EQ(Received(), AuthFrame);
    EXPECT_EQ(Received(), R"(1 {"controller":"First"})") << "one Auth is enough";

    Answer(R"({"action":"UpdateProfile","data":{"id":5}})");
    ASSERT_TRUE(Frames([&] { return !actions.empty(); }));
    EXPECT_EQ(actions.back(), R"(UpdateProfile {"id":5})");
    EXPECT_EQ(channel.State(), VessikConnectionState::Authorized);

    // The last words are heard one a frame, then the loss is told once.
    Answer(R"({"action":"A"})");
    Answer(R"({"action":"B"})");
    peer.Close();
    ASSERT_TRUE(Frames([&] { return !errors.empty(); }));
    EXPECT_EQ(actions.size(), 3u);
    EXPECT_EQ(errors, std::vector<std::string>{"9999 Server is not connected"});
    EXPECT_EQ(channel.State(), VessikConnectionState::NotConnected);

    channel.Send(VessikRequest::Command("Second"));
    ASSERT_TRUE(Accept());
    EXPECT_EQ(Received(), AuthFrame);
    EXPECT_EQ(Received(), R"(1 {"controller":"Second"})");
    EXPECT_EQ(errors.size(), 1u);
}

TEST_F(CommandChannelTest, KeepsUpHoweverManyTextsCome) {
    SignIn();
    constexpr std::size_t FrameCount = 200, TextsInAFrame = 10;  // more than the buffer holds
    const std::string text = R"({"action":"News","data":")" + std::string(200, 'x') + "\"}";
    for (std::size_t frame = 0; frame < FrameCount; ++frame) {
        for (std::size_t count = 0; count < TextsInAFrame; ++count) Answer(text);
        world.Frame();
    }
    EXPECT_GT(actions.size(), FrameCount * TextsInAFrame * 3 / 4) << "and hears of all in time";
    EXPECT_TRUE(Frames([&] { return actions.size() == 1 + FrameCount * TextsInAFrame; }));
    EXPECT_TRUE(errors.empty());
}

TEST_F(CommandChannelTest, HearsAllThatHasComeDuringAPause) {
    SignIn();
    constexpr std::size_t Count = 3000;  // five times what the buffer holds
    const std::string text = R"({"action":"News","data":")" + std::string(200, 'x') + "\"}";
    for (std::size_t i = 0; i < Count; ++i) Answer(text);
    EXPECT_TRUE(Frames([&] {
        peer.Update();
        return actions.size() == 1 + Count;
    }));
    EXPECT_TRUE(errors.empty());
}

TEST_F(CommandChannelTest, ReturnsByItselfHoweverOftenItWasMissedInAnOutage) {
    SignIn();
    const int port = listener.Port();
    listener = TcpListener("127.0.0.1", 0);
    peer.Close();
    ASSERT_TRUE(Frames([&] { return errors.size() == 1; }));
    for (std::size_t told = 2; told < 6; ++told) {
        channel.Send(VessikRequest::Command("Missed"));
        EXPECT_TRUE(Frames([&] { return errors.size() == told; }));
    }
    channel.Send(VessikRequest::Command("Tutorial").Parameter("step", 3));
    world.Frame(60);
    world.Frames(20);
    EXPECT_EQ(errors.size(), 5u) << "one for each press, and none for what nobody asked for";

    listener = TcpListener("127.0.0.1", port);
    world.Frame(VessikAccess::LongestReturn);
    ASSERT_TRUE(Accept());
    EXPECT_EQ(Received(), AuthFrame);
}

TEST_F(CommandChannelTest, EndsAConnectionOnWhichNothingIsAnswered) {
    SignIn();
    auto tick = [&] {
        world.Frame(VessikAccess::SPEED_TICK_PERIOD + 0.01f);
        EXPECT_EQ(Received(), "2 ");
    };
    for (int i = 0; i < 2 * VessikAccess::MOST_UNANSWERED_TICKS; ++i) {
        tick();
        Answer("", HeaderFlags::IsSpeedTick);
        world.Frames(5);
    }
    EXPECT_TRUE(errors.empty());
    for (int i = 0; i < VessikAccess::MOST_UNANSWERED_TICKS; ++i) tick();
    EXPECT_TRUE(errors.empty());
    world.Frame(VessikAccess::SPEED_TICK_PERIOD + 0.01f);
    EXPECT_EQ(errors, std::vector<std::string>{"9999 The server doesn't answer"});
}

TEST_F(CommandChannelTest, BuysNothingMoreBeforeTheProfileTellsWhetherTheLastPurchaseWasPaid) {
    SignIn();
    channel.Send(VessikRequest::Command("ShopBuy"));
    channel.Send(VessikRequest::Command("ShopBuy"));
    channel.Send(VessikRequest::Command("Other"));
    EXPECT_EQ(Received(), R"(1 {"controller":"ShopBuy"})");
    EXPECT_EQ(Received(), R"(1 {"controller":"Other"})") << "an impatient press isn't a second purchase";
    peer.Close();
    ASSERT_TRUE(Frames([&] { return errors.size() == 1; }));

    channel.Send(VessikRequest::Command("ShopBuy"));
    ASSERT_TRUE(Accept());
    EXPECT_EQ(Received(), AuthFrame);
    EXPECT_EQ(errors.size(), 2u);
    Answer(R"({"action":"UpdateProfile","data":{}})");
    ASSERT_TRUE(Frames([&] { return channel.State() == VessikConnectionState::Authorized; }));
    channel.Send(VessikRequest::Command("ShopBuy"));
    EXPECT_EQ(Received(), R"(1 {"controller":"ShopBuy"})");
}

TEST_F(CommandChannelTest, TellsOfADoubtBeforeTheProfileThatEndsIt) {
    SignIn();
    channel.Send(VessikRequest::Command("ShopBuy"));
    peer.Close();
    ASSERT_TRUE(Frames([&] { return errors.size() == 1; }));
    world.Frame(VessikAccess::ShortestReturn);
    ASSERT_TRUE(Accept());
    EXPECT_EQ(Received(), AuthFrame);

    std::size_t toldBefore = 0;
    channel.OnResponse.Subscribe(&channel, [&](const std::string&, const Json&) { toldBefore = errors.size(); });
    Answer(R"({"action":"UpdateProfile","data":{}})");
    std::this_thread::sleep_for(std::chrono::milliseconds(50));  // it is there, and unread
    channel.Send(VessikRequest::Command("ShopBuy"));
    ASSERT_TRUE(Frames([&] { return toldBefore > 0; }));
    EXPECT_EQ(toldBefore, 2u);
}

TEST_F(CommandChannelTest, TellsEachWhoAskedWhatHasBecomeOfIt) {
    SignIn();
    std::vector<std::string> told;
    const auto ask = [&](const std::string& command, const std::string& name) {
        channel.Send(VessikRequest::Command(command), {&channel, [&, name](Outcome outcome) {
                                                           constexpr const char* Names[] = {" answered", " refused",
                                                                                            " lost", " in profile"};
                                                           told.push_back(name + Names[int(outcome)]);
                                                       }});
    };
    const auto expect = [&](std::vector<std::string> outcomes) {
        EXPECT_TRUE(Frames([&] { return told.size() >= outcomes.size(); }));
        world.Frames(3);
        EXPECT_EQ(std::exchange(told, {}), outcomes);
    };
    for (const char* name : {"first", "again"}) ask("ShopBuy", name);
    ask("Upgrade", "upgrade");
    EXPECT_TRUE(told.empty()) << "nothing is told inside of a call";
    Answer(R"({"action":"UpdateProfile","data":{}})");
    Answer(R"({"action":"ShopPurchase","data":{}})");
    Answer(R"({"action":"error","data":{"status":220}})");
    expect({"first answered", "again answered", "upgrade refused"});

    channel.Send(VessikRequest::Command("NewsReward"));
    ask("ShopBuy", "after news");
    Answer(R"({"action":"error","data":{"status":250}})");
    Answer(R"({"action":"ShopPurchase","data":{}})");
    expect({"after news answered"});

    for (const char* name : {"Ada", "Bob"})
        channel.Send(VessikRequest::Command("UserUsername").Parameter("username", name));
    ask("ShopBuy", "after names");
    Answer(R"({"action":"UpdateUsername","data":{}})");
    Answer(R"({"action":"error","data":{"status":100}})");  // he had one change left
    Answer(R"({"action":"ShopPurchase","data":{}})");
    expect({"after names answered"});

    ask("ShopBuy", "before a pause");
    Answer(R"({"action":"UpdateProfile","data":{}})");
    Answer(R"({"action":"ShopPurchase","data":{}})");
    std::this_thread::sleep_for(std::chrono::milliseconds(50));  // both are there, and unread
    const float patience = std::exchange(settings.PurchaseTimeLimit, 0.0f);
    expect({"before a pause answered"});
    settings.PurchaseTimeLimit = patience;

    for (const char* name : {"first", "again"}) ask("ShopBuy", name);
    peer.Close();
    expect({"first lost", "again lost"});
    ask("ShopBuy", "in doubt");
    expect({"in doubt refused"});
    ASSERT_TRUE(Accept());
    EXPECT_EQ(ReceivedCommand(), AuthFrame);
    Answer(R"({"action":"UpdateProfile","data":{}})");
    expect({"first in profile"});

    listener = TcpListener("127.0.0.1", 0);  // the server is away
    peer.Close();
    ASSERT_TRUE(Frames([&] { return channel.State() == VessikConnectionState::NotConnected; }));
    ask("ShopBuy", "away");
    expect({"away refused"});
}

TEST_F(CommandChannelTest, DoesNotInsistWhereItWasRefused) {
    channel.Authorize("secret", true);
    for (int refusal = 1; refusal <= 2; ++refusal) {
        ASSERT_TRUE(Accept());
        EXPECT_EQ(Received(), AuthFrame);
        Answer(R"({"action":"error","data":{"status":4,"description":"who?"}})", Header());
        ASSERT_TRUE(Frames([&] { return !errors.empty(); }));
        peer.Close();
        world.Frame(60);
        EXPECT_FALSE(listener.Accept(0.05f));
        EXPECT_EQ(std::exchange(errors, {}), std::vector<std::string>{"4 who?"}) << "the hang-up is no news";
        channel.Send(VessikRequest::Command("Next"));
    }
    world.Frame();
    EXPECT_EQ(errors, std::vector<std::string>{"10001 Too many unsuccessful authntication attempts."});
}

TEST_F(CommandChannelTest, AfterASignInElsewhereOnlyThePlayerComesBack) {
    SignIn();
    Answer(R"({"action":"error","data":{"status":-10,"description":"elsewhere"}})");
    ASSERT_TRUE(Frames([&] { return !errors.empty(); }));
    peer.Close();
    for (int i = 0; i < 3; ++i) {
        world.Frame(60);
        channel.Send(VessikRequest::Command("OfTheBattle"));
    }
    EXPECT_FALSE(listener.Accept(0.05f));
    for (auto& error : errors) EXPECT_TRUE(error.starts_with("-10 ")) << error;

    channel.SignInAgain();
    ASSERT_TRUE(Accept());
    EXPECT_EQ(Received(), AuthFrame);
}

TEST_F(CommandChannelTest, HearsTheLastWordsWhateverItSendsMeanwhile) {
    SignIn();
    Answer(R"({"action":"News"})");
    Answer(R"({"action":"error","data":{"status":-10,"description":"elsewhere"}})");
    peer.Close();
    for (int i = 0; i < 5; ++i) {
        for (int count = 0; count < 3; ++count) channel.Send(VessikRequest::Command("OfTheBattle"));
        world.Frame();
    }
    ASSERT_FALSE(errors.empty());
    EXPECT_EQ(errors.front(), "-10 elsewhere");
}

TEST_F(CommandChannelTest, RepeatsWhatThePlayerHasDoneUntilTheServerHasIt) {
    const std::string lesson = R"(1 {"controller":"Tutorial","params":{"step":3}})";
    const std::string advert = R"(1 {"controller":"AdFinishWatch"})";
    auto loseConnection = [&] {
        peer.Close();
        ASSERT_TRUE(Frames([&] { return channel.State() == VessikConnectionState::NotConnected; }));
    };
    auto returnByItself = [&] {
        world.Frame(VessikAccess::LongestReturn);
        ASSERT_TRUE(Accept());
        EXPECT_EQ(ReceivedCommand(), AuthFrame);
    };
    SignIn();
    loseConnection();
    channel.Send(VessikRequest::Command("Tutorial").Parameter("step", 3));
    ASSERT_TRUE(Accept());
    EXPECT_EQ(ReceivedCommand(), AuthFrame);
    EXPECT_EQ(ReceivedCommand(), lesson);
    channel.Send(VessikRequest::Command("AdFinishWatch"));
    EXPECT_EQ(ReceivedCommand(), advert);

    loseConnection();  // nobody can tell whether they have arrived
    returnByItself();
    EXPECT_EQ(ReceivedCommand(), lesson);
    EXPECT_EQ(ReceivedCommand(), advert);
    const auto refuseAdvert = [&] {
        errors.clear();
        actions.clear();
        Answer(R"({"action":"error","data":{"status":43,"description":"This advert wasn't started"}})");
        Answer(R"({"action":"Next"})");
        ASSERT_TRUE(Frames([&] { return !actions.empty(); }));
    };
    refuseAdvert();
    EXPECT_TRUE(errors.empty()) << "it had arrived, and was paid";
    world.Frame(VessikAccess::SPEED_TICK_PERIOD + 0.01f);
    channel.Send(VessikRequest::Command("Next"));
    EXPECT_EQ(ReceivedCommand(), R"(1 {"controller":"Next"})") << "behind a tick, which is answered";
    world.Frames(5);

    loseConnection();
    returnByItself();
    channel.Send(VessikRequest::Command("Last"));
    EXPECT_EQ(ReceivedCommand(), R"(1 {"controller":"Last"})");
    refuseAdvert();
    EXPECT_EQ(errors.size(), 1u) << "another one";
}

TEST_F(CommandChannelTest, TriesTheOtherAddressWithWhatWasSentMeanwhile) {
    TcpListener sixth("::1", 0);
    staticData.config->Server.Port = sixth.Port();  // nobody listens there on the first address
    staticData.config->Server.IPv6 = "::1";
    channel.Authorize("secret", true);
    channel.Send(VessikRequest::Command("First"));
    listener = std::move(sixth);
    ASSERT_TRUE(Accept());
    EXPECT_EQ(Received(), AuthFrame);
    EXPECT_EQ(Received(), R"(1 {"controller":"First"})");
    EXPECT_TRUE(errors.empty());
}

TEST_F(CommandChannelTest, ReportsWhatCannotBeDelivered) {
    staticData.config->Server.Port = TcpListener("127.0.0.1", 0).Port();  // closed again
    LogCapture log;
    channel.Send(VessikRequest::Command("First"));
    ASSERT_TRUE(Frames([&] { return !errors.empty(); }));
    EXPECT_EQ(errors, std::vector<std::string>{"9999 Fail connect to server: Connection refused"});
    EXPECT_TRUE(log.Has(LogLevel::Error, "LOG: IPv4 connection fail - ex:Connection refused"));
    EXPECT_EQ(channel.State(), VessikConnectionState::NotConnected);

    staticData.config->Server.Port = 0;
    EXPECT_THROW(channel.Send(VessikRequest::Command("Second")), InvalidOperationError);
    staticData.config.reset();
    EXPECT_THROW(channel.Send(VessikRequest::Command("Third")), InvalidOperationError);
}

TEST_F(CommandChannelTest, KeepsTheConnectionAliveWhileTheGameStandsStill) {
    channel.Send(VessikRequest::Command("First"));
    ASSERT_TRUE(Accept());
    Received();
    Time::SetScale(0);
    world.Frame(6);
    EXPECT_EQ(Received(), "2 ");
    world.Frame(4.9f);
    Answer("echo", Header(5));
    EXPECT_EQ(Received(), "5 echo") << "a ping comes back as it was, and no tick before its time";
    world.Frame(0.2f);
    EXPECT_EQ(Received(), "2 ");
    Time::SetScale(1);
}

TEST_F(CommandChannelTest, TellsApartWhatTheServerSays) {
    channel.Send(VessikRequest::Command("First"));
    ASSERT_TRUE(Accept());
    struct Case {
        std::string text;
        std::vector<std::string> errors, actions;
    };
    for (const Case& one : {
             Case{R"({"action":"ERROR","data":{"status":3,"description":"who?"}})", {"3 who?"}, {}},
             Case{R"({"action":"error"})", {"0 "}, {}},
             Case{R"({"action":"updateprofile","data":[1]})", {}, {"updateprofile [1]"}},
             Case{"{nonsense",
                  {"9998 Failed to parse incoming json message={nonsense", "9998 Failed to parse command"},
                  {}},
             Case{"[]", {"9998 Failed to parse command"}, {}},
         }) {
        errors.clear();
        actions.clear();
        Answer(one.text, Header());
        Answer(R"({"action":"Next"})");
        ASSERT_TRUE(Frames([&] { return !actions.empty() && actions.back() == "Next null"; })) << one.text;
        actions.pop_back();
        EXPECT_EQ(errors, one.errors);
        EXPECT_EQ(actions, one.actions);
        EXPECT_EQ(channel.State(), VessikConnectionState::Connected);
    }
}

TEST_F(CommandChannelTest, EndsAConnectionThatCannotBeReadAndConnectsAnew) {
    ConnectionKey other{};
    for (std::string bad : {std::string("\xff\xff\xff\x7f\0", 5),
                            std::string("\x03\0\0\0\x01"
                                        "abc",
                                        8),
                            [&] {
                                ByteView sealed = writer.Write("text", HeaderFlags::Encrypted, other);
                                return std::string(sealed.begin(), sealed.end());
                            }()}) {
        errors.clear();
        channel.Send(VessikRequest::Command("First"));
        ASSERT_TRUE(Accept());
        ByteView good = writer.Write(R"({"action":"Last"})", Header(), key);
        peer.Send(BytesOf(std::string(good.begin(), good.end()) + bad));
        ASSERT_TRUE(Frames([&] { return !errors.empty(); }));
        EXPECT_EQ(std::exchange(actions, {}), std::vector<std::string>{"Last null"}) << "what came before it is heard";
        EXPECT_EQ(errors.front().rfind("9999 Unexpected error: InvalidOperationException ", 0), 0u) << errors.front();
        EXPECT_EQ(channel.State(), VessikConnectionState::NotConnected);
    }
}

}  // namespace Corvane::Falvora
