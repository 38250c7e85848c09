#include <set>

#include "server/battles/Battle.h"
#include "server/battles/Payment.h"
#include "server/players/Database.h"
#include "tests/server/LocalServer.h"

namespace Corvane::Falvora::Server {

class ServerRooms : public ServerTest {
protected:
    static constexpr int AnyMode = 0, BeginnerTdm = 5;
    static constexpr int Started = 2, Finished = 4, PlayerJoined = 7, PlayerLeft = 8, RoomData = 10, Result = 11,
                         BattleEvent = 25;

    static constexpr int ScoreKill = 1, Assist = 2, Death = 3, Checkpoint = 4, Kill = 11, TeamWin = 14, TeamLoss = 15,
                         FirstBlood = 16, KillStreak2 = 17, CannonStreak2 = 27, Survivor = 42, TrapSuccess = 43,
                         MothershipKill = 45, UfoShotDown = 49;

    ServerRooms() {
        options.testCommands = true;
        Start();
    }

    std::unique_ptr<TestPlayer> Enter(const std::string& name) {
        auto player = SignIn(name);
        player->Ask(Request("RoomSearch").Parameter("room_type", BeginnerTdm), "RoomJoined");
        return player;
    }
    static std::vector<int> BotsOf(const Json& room) {
        std::vector<int> bots;
        for (const Json& user : room["users"])
            if (user["is_bot"]) bots.push_back(user["id"]);
        return bots;
    }

    static Json Load(TestPlayer& player) {
        player.Tell(Request("RoomLoaded").Parameter("taurel_id", player.Id()));
        return player.WaitForRoomEvent(RoomData);
    }
    /// Those in the room who haven't left it.
    static std::vector<Json> PresentIn(const Json& room) {
        std::vector<Json> present;
        std::ranges::copy_if(room["users"], std::back_inserter(present),
                             [](const Json& user) { return user["active"]; });
        return present;
    }
    static VessikRequest Event(int source, int target, int event) {
        return Request("RoomEvent")
            .Parameter("user_id", source)
            .Parameter("target_id", target)
            .Parameter("event_key", event);
    }
};

TEST_F(ServerRooms, PlayersMeetAndComputerPilotsTakeTheFreePlaces) {
    auto ada = SignIn("ada"), bob = SignIn("bob");
    ada->Tell(Request("RoomSearch").Parameter("room_type", AnyMode));
    bob->Tell(Request("RoomSearch").Parameter("room_type", BeginnerTdm));
    const Json room = ada->WaitFor("RoomJoined");
    EXPECT_EQ(ada->Passed().back(), "RoomWaitMatching");
    EXPECT_EQ(bob->WaitFor("RoomJoined")["unique_id"], room["unique_id"]);
    EXPECT_EQ(room["taurel"], "127.0.0.1:" + std::to_string(Address().relay));

    const Json data = Load(*ada);
    EXPECT_EQ(data["state"], 1);
    std::multiset<int> teams;
    std::set<int> ids;
    for (const Json& user : data["users"]) {
        teams.insert(user["team"].get<int>());
        ids.insert(user["id"].get<int>());
        EXPECT_FALSE(user["inventory"]["root"].empty()) << "nobody comes without an aircraft";
    }
    EXPECT_EQ(teams.count(0), 5u);
    EXPECT_EQ(teams.count(1), 5u);
    EXPECT_EQ(ids.size(), 10u);

    // The first to come flies the computer pilots; he hears of the start before he gets them.
    EXPECT_EQ(ada->WaitFor("MasterClientUpdate")["user_id"], ada->Id());
    EXPECT_EQ(ada->WaitFor("RoomEvent")["event"], Started);
    EXPECT_EQ(ada->WaitFor("BotsEvent")["data"]["bots"].size(), 8u);
    Load(*bob);
    EXPECT_EQ(bob->WaitFor("MasterClientUpdate")["user_id"], ada->Id());
    EXPECT_EQ(bob->WaitFor("RoomEvent")["event"], Started);

    // When he leaves, the other takes over, and a computer pilot takes the place.
    ada->Tell(Request("User"));
    ada->Tell(Request("RoomQuit"));
    EXPECT_EQ(bob->WaitForRoomEvent(PlayerLeft)["id"], ada->Id());
    EXPECT_EQ(bob->WaitFor("MasterClientUpdate")["user_id"], bob->Id());
    EXPECT_EQ(bob->WaitForRoomEvent(PlayerJoined)["is_bot"], true);
    EXPECT_EQ(bob->WaitFor("BotsEvent")["data"]["bots"].size(), 9u);
    ada->WaitFor("SessionReward");
    EXPECT_TRUE(ada->StaysSilent(0.1)) << "whoever quits isn't told that he was thrown out";

    // Whoever comes later finds the running battle and gets the place of a computer pilot.
    auto eve = SignIn("eve");
    EXPECT_EQ(eve->Ask(Request("RoomSearch").Parameter("room_type", BeginnerTdm), "RoomJoined")["id"], room["id"]);
    bob->WaitForRoomEvent(PlayerLeft);
    EXPECT_EQ(bob->WaitFor("BotsEvent")["data"]["bots"].size(), 8u);
    EXPECT_EQ(bob->WaitForRoomEvent(PlayerJoined)["id"], eve->Id());
    EXPECT_EQ(PresentIn(Load(*eve)).size(), 10u);
}

TEST_F(ServerRooms, AStrangerHearsNothingOfABattleThatHasNoMasterYet) {
    Kite::TcpSocket stranger;
    stranger.ConnectAndWait("127.0.0.1", Address().commands);
    auto ada = Enter("ada"), bob = Enter("bob");
    EXPECT_FALSE(stranger.WaitToReceive(0.1f));
}

TEST_F(ServerRooms, EventsReachEverybodyAndDecideTheBattle) {
    auto ada = SignIn("ada"), bob = SignIn("bob");
    for (TestPlayer* player : {ada.get(), bob.get()})
        player->Tell(Request("RoomSearch").Parameter("room_type", BeginnerTdm));
    for (TestPlayer* player : {ada.get(), bob.get()}) player->WaitFor("RoomJoined");
    const std::vector<int> bots = BotsOf(Load(*ada));
    Load(*bob);
    const int soft = ada->profile["soft_money"];

    // Bob's client tells that Ada has shot him down; statistics move on the echo, so the sender gets it too.
    for (const auto& [source, target, event] :
         {std::tuple(bob->Id(), bob->Id(), Death), std::tuple(bob->Id(), ada->Id(), Kill)}) {
        bob->Tell(Event(source, target, event));
        for (TestPlayer* player : {ada.get(), bob.get()}) {
            EXPECT_EQ(player->WaitForRoomEvent(BattleEvent),
                      Json({{"user_id", source}, {"target_id", target}, {"event_key", event}}));
        }
    }
    EXPECT_EQ(ada->Ask(Event(bob->Id(), bob->Id(), Death), "error")["status"], 2503)
        << "only Bob can tell of his death";
    EXPECT_EQ(ada->Ask(Event(5, ada->Id(), Kill), "error")["status"], 2501);
    EXPECT_EQ(ada->Ask(Event(ada->Id(), 5, Kill), "error")["status"], 2502);
    EXPECT_EQ(ada->Ask(Event(ada->Id(), ada->Id(), TeamWin), "error")["status"], 2503)
        << "who wins is for the server to say";

    clock->PutForward(50);  // nobody wins sooner
    for (std::size_t kills = 0; kills < 30; ++kills) {
        const int bot = bots[kills % bots.size()];
        ada->Tell(Event(bot, bot, Death));
        ada->Tell(Event(bot, ada->Id(), ScoreKill));
    }
    for (TestPlayer* player : {ada.get(), bob.get()}) {
        player->WaitForRoomEvent(Finished);
        const Json result = player->WaitForRoomEvent(Result);
        const bool hasWon = player == ada.get();
        EXPECT_EQ(result["result"], hasWon ? 1 : 0);
        const Json& stat = *std::find_if(result["stat"].begin(), result["stat"].end(),
                                         [&](const Json& entry) { return entry["user_id"] == player->Id(); });
        EXPECT_FALSE(stat["rewards"].empty());
        const Json end{hasWon ? TeamWin : TeamLoss, 1};
        EXPECT_NE(std::find(stat["statistic"].begin(), stat["statistic"].end(), end), stat["statistic"].end()) << stat;
        player->WaitFor("UpdateProfile");
        EXPECT_EQ(player->profile["statistic"]["play_count"], 1);
    }
    EXPECT_GT(ada->profile["soft_money"], soft + 1000);
    const int rating = Content::Load(options.content).newPlayer.rating;
    EXPECT_GT(ada->profile["mmr"], rating);
    EXPECT_LT(bob->profile["mmr"], rating);
}

TEST_F(ServerRooms, TheKillThatDecidesTheBattleIsPaidLikeAnyOther) {
    auto ada = SignIn("ada"), bob = SignIn("bob");
    for (TestPlayer* player : {ada.get(), bob.get()})
        player->Tell(Request("RoomSearch").Parameter("room_type", BeginnerTdm));
    for (TestPlayer* player : {ada.get(), bob.get()}) player->WaitFor("RoomJoined");
    const Json room = Load(*ada);
    Load(*bob);
    std::map<int, int> teams;
    for (const Json& user : room["users"]) teams[user["id"]] = user["team"];
    std::vector<int> victims = BotsOf(room);
    std::erase_if(victims, [&](int bot) { return teams[bot] == teams[bob->Id()]; });

    clock->PutForward(50);  // nobody wins sooner
    constexpr int Needed = 14;
    const auto shootDown = [&](int victim) {
        ada->Tell(Event(victim, victim, Death));
        ada->Tell(Event(victim, bob->Id(), ScoreKill));
    };
    for (int kill = 0; kill < Needed; ++kill) {
        shootDown(victims[std::size_t(kill) % victims.size()]);
        while (bob->WaitForRoomEvent(BattleEvent)["event_key"] != ScoreKill) continue;
    }
    // The rest comes a little later, from the victim's game and from his own.
    ada->Tell(Event(victims.front(), bob->Id(), Kill));
    bob->Tell(Event(bob->Id(), bob->Id(), CannonStreak2));
    shootDown(victims.front());
    const Json result = bob->WaitForRoomEvent(Result);
    std::map<int, int> counts;
    for (const Json& entry : result["stat"])
        if (entry["user_id"] == bob->Id())
            for (const Json& pair : entry["statistic"]) counts[pair[0]] = pair[1];
    EXPECT_EQ(counts[Kill], 1);
    EXPECT_EQ(counts[CannonStreak2], 1);
    EXPECT_EQ(counts[ScoreKill], Needed) << "what comes afterwards changes no result";
}

TEST_F(ServerRooms, ARaceIsOverThoughItsWinnerLeavesAtOnce) {
    Stop();
    options.startLevel = 10;
    Start();
    constexpr int PathFlight = 15, Gates = 20;
    auto ada = SignIn("ada"), bob = SignIn("bob");
    for (TestPlayer* player : {ada.get(), bob.get()}) {
        player->Ask(Request("RoomSearch").Parameter("room_type", PathFlight), "RoomJoined");
        Load(*player);
    }
    clock->PutForward(56);  // nobody wins sooner
    for (int gate = 0; gate < Gates; ++gate) {
        bob->Tell(Event(bob->Id(), bob->Id(), Checkpoint));
        bob->WaitForRoomEvent(BattleEvent);
    }
    bob->Tell(Request("RoomQuit"));
    ada->WaitForRoomEvent(Finished);
}

TEST(FreeForAll, TheBetterHalfWins) {
    const Content content = Content::Load("server/data");
    const Mode& race = *content.FindMode(VessikRoomType::PathFlight);
    const BattleEvent gate = race.scores.begin()->first;
    // For each score: v for a victory, d for a defeat, - for a tie, . for who has left.
    const std::pair<std::vector<int>, std::string> cases[] = {
        {{20, 19, 17, 16, 9, 0}, "vvvddd"},
        {{20, 3, 3, 3, 1, 0}, "vvvvdd"},
        {{19, 16, 15, 15, 15, 15}, "vvvvvv"},
        {{5, 0, 0, 0}, "vddd"},
        {{8, 6, 2}, "vvd"},
        {{4, 4}, "--"},
        {{3, 1}, "vd"},
        {{20, 9, 8, 7, 5, 4, 0, 1, 2, 0}, "vvvddd...."},
        {{9, 8, 7, 5, 19, 17}, "vvdd.."},
        {{3, 5}, "v."},
    };
    for (const auto& [scores, expected] : cases) {
        Battle battle(1, 1, {.mode = &race, .map = 1, .seconds = 60, .places = 6}, content, 0);
        for (const int score : scores) {
            Participant pilot{};
            pilot.id = int(battle.participants.size());
            pilot.hasLeft = expected[pilot.id] == '.';
            pilot.events[gate] = score;
            battle.participants.push_back(pilot);
        }
        std::string outcomes;
        for (const Participant& pilot : battle.participants)
            outcomes += pilot.hasLeft ? '.' : "dv-"[int(battle.OutcomeFor(pilot))];
        EXPECT_EQ(outcomes, expected);
        EXPECT_EQ(battle.PlacementOf(battle.participants.front()), 0) << expected;
    }
}

TEST(ComputerPilots, FlyOtherAircraftWhereThoseForTheirLevelArentSold) {
    for (const auto& [level, tier] : {std::pair(30, 3), std::pair(1, 1)}) {
        Content content = Content::Load("server/data");
        std::erase_if(content.bundles, [&](const auto& entry) { return content.ItemOf(entry.first).level == tier; });
        Kite::Random random(1);
        const Participant pilot = MakeBot(1, 0, level, 2000, "Ada", VessikRoomType::DeathMatch, content, random);
        EXPECT_EQ(pilot.user["inventory"]["root"].size(), 1u);
    }
}

TEST(ComputerPilots, AreUnarmedInARace) {
    const Content content = Content::Load("server/data");
    Kite::Random random(1);
    for (const auto& [mode, isArmed] :
         {std::pair(VessikRoomType::PathFlight, false), {VessikRoomType::DeathMatch, true}}) {
        const Participant pilot = MakeBot(1, 0, 1, 0, "Ada", mode, content, random);
        const auto isWeapon = [&](const Json& item) { return ItemGroup::IsWeapon(content.ItemOf(item[0][1]).group); };
        EXPECT_EQ(std::ranges::any_of(pilot.user["inventory"]["items"], isWeapon), isArmed);
    }
}

TEST(BattleList, FitsIntoOneMessageHoweverManyComeScoreAndLeave) {
    const Content content = Content::Load("server/data");
    const Mode& mode = content.modes.front();
    Battle battle(1, 1, {.mode = &mode, .map = 1, .seconds = 60, .places = 10}, content, 0);
    Kite::Random random(1);
    while (battle.participants.size() < 1000 && battle.TakesNewcomers(0)) {
        const int id = 1'000'000'000 + int(battle.participants.size());
        battle.participants.push_back(
            MakeBot(id, 0, 30, 2000, "A rather long name", VessikRoomType::DeathMatch, content, random));
        Participant& pilot = battle.participants.back();
        for (const BattleEvent event : Kite::EnumValues<BattleEvent>()) pilot.events[event] = 10;
        pilot.hasLeft = battle.participants.size() > 10;
        battle.ForgetVisitors();
    }
    constexpr int Hangars = 40'000;  // of ten people with six aircraft each
    EXPECT_LT(battle.RoomData(Clock()).dump().size(), Services::Vessik::MessageBuffer::MAX_MESSAGE_SIZE - Hangars);
    EXPECT_GT(battle.participants.size(), 100u);
}

TEST(BattleScores, AnAssistCountsTheSameHoweverSoonItFollowsAnother) {
    using enum Model::BattleEvent;
    const Content content = Content::Load("server/data");
    for (const Mode& mode : content.modes) {
        const Battle battle(1, 1, {.mode = &mode, .map = 1, .seconds = 60, .places = 6}, content, 0);
        Participant apart{}, together{};
        apart.events = {{Assist, 2}};
        together.events = {{Assist, 1}, {AssistStreak2, 1}};
        EXPECT_EQ(battle.ScoreOf(together), battle.ScoreOf(apart)) << Kite::EnumToText(mode.type);
    }
}

TEST(BattleScores, OnceABattleIsDecidedItsLastKillIsStillPaidAndNobodyCatchesUp) {
    using enum Model::BattleEvent;
    const Content content = Content::Load("server/data");
    const Mode& mode = *content.FindMode(VessikRoomType::TeamDeathMatch);
    Battle battle(1, 1, {.mode = &mode, .map = 1, .seconds = 60, .places = 6}, content, 0);
    enum Pilot { Winner, Loser };
    for (const Pilot pilot : {Winner, Loser}) {
        Participant& added = battle.participants.emplace_back();
        added.id = added.team = pilot;
        added.events = {{ScoreKill, mode.countToWin / 10 - 1}, {AirDefenceKill, pilot == Winner ? 4 : 3}};
    }
    battle.decidedAt = 1;
    const std::tuple<Pilot, Model::BattleEvent, bool> news[] = {
        {Winner, MothershipCannonKill, true},  // so was the gun that has decided it
        {Winner, Assist, true},
        {Winner, ScoreKill, false},
        {Loser, Kill, true},
        {Loser, Assist, false},
    };
    for (const auto& [pilot, event, counts] : news)
        EXPECT_EQ(battle.StillCounts(pilot, event), counts) << pilot << " " << Kite::EnumToText(event);
}

TEST(BattleClock, NobodyWinsMuchSoonerThanTheFiercestHaveWon) {
    const Content content = Content::Load("server/data");
    // Seconds that the shortest of many battles took.
    const std::pair<VessikRoomType, double> fiercest[] = {{VessikRoomType::BeginnerTdm, 141},
                                                          {VessikRoomType::TeamDeathMatch, 214},
                                                          {VessikRoomType::DeathMatch, 260},
                                                          {VessikRoomType::Mothership, 147},
                                                          {VessikRoomType::PathFlight, 140}};
    for (const auto& [type, seconds] : fiercest) {
        const Mode& mode = *content.FindMode(type);
        Battle battle(1, 1, {.mode = &mode, .map = 1, .seconds = mode.seconds, .places = 6}, content, 0);
        Participant liar{};
        liar.events[mode.scores.begin()->first] = mode.countToWin;
        battle.participants.push_back(liar);
        battle.Start(0);
        EXPECT_FALSE(battle.IsDecided(seconds / 3)) << Kite::EnumToText(type);
        EXPECT_TRUE(battle.IsDecided(seconds / 2)) << Kite::EnumToText(type) << ": people are quicker than our pilots";
        battle.participants.front().hasLeft = true;
        EXPECT_EQ(battle.IsDecided(seconds / 2), mode.teams) << Kite::EnumToText(type) << ": only a team keeps points";
    }
}

TEST(BattleClock, EndsAtTheSameSecondForAllWheneverTheyLoad) {
    const Content content = Content::Load("server/data");
    const auto time = std::make_shared<Kite::ManualClock>();
    const Clock clock(time);
    Battle battle(1, 1, {.mode = &content.modes.front(), .map = 1, .seconds = 60, .places = 6}, content, 0);
    time->seconds = 0.7;
    battle.Start(clock.Seconds());
    std::set<std::int64_t> ends;
    for (; time->seconds < 10; time->seconds += 0.3)
        ends.insert(battle.RoomData(clock)["finish_at"].get<std::int64_t>());
    EXPECT_EQ(ends, std::set{time->startTicks / 10'000'000 + 60});
}

TEST_F(ServerRooms, TheTeamsAreEvenHoweverManyPeopleCome) {
    std::vector<std::unique_ptr<TestPlayer>> people;
    for (const char* name : {"ada", "bob", "eve", "ian"}) {
        people.push_back(Enter(name));
        int all[2] = {}, persons[2] = {};
        for (const Json& user : PresentIn(Load(*people.back()))) {
            ++all[user["team"].get<int>()];
            persons[user["team"].get<int>()] += !user["is_bot"];
        }
        EXPECT_EQ(std::pair(all[0], all[1]), std::pair(5, 5)) << name;
        EXPECT_LE(std::abs(persons[0] - persons[1]), 1) << name;
    }
}

TEST_F(ServerRooms, PointsStayWithTheirTeamWhoeverLeavesOrComesBack) {
    auto ada = Enter("ada"), bob = Enter("bob");
    const Json first = Load(*ada);
    Load(*bob);
    const auto teamOf = [](const Json& room, int id) {
        for (const Json& user : room["users"])
            if (user["id"] == id) return user["team"].get<int>();
        return -1;
    };
    const auto killsOf = [](const Json& room, int id) {
        for (const Json& user : room["users"])
            if (user["id"] == id)
                for (const Json& pair : user["statistics"])
                    if (pair[0] == ScoreKill) return std::pair(pair[1].get<int>(), user["active"].get<bool>());
        return std::pair(0, false);
    };
    const int bot = BotsOf(first).front();
    for (int i = 0; i < 3; ++i) {
        ada->Tell(Event(bot, bot, Death));
        ada->Tell(Event(bot, ada->Id(), ScoreKill));
    }
    ada->Ask(Request("PersonalOffers"), "PersonalOffers");

    ada->Tell(Request("RoomQuit"));
    bob->WaitForRoomEvent(PlayerLeft);
    auto eve = Enter("eve");
    EXPECT_EQ(killsOf(Load(*eve), ada->Id()), std::pair(3, false)) << "who comes later counts them, too";

    ada->Ask(Request("RoomSearch").Parameter("room_type", BeginnerTdm), "RoomJoined");
    const Json again = Load(*ada);
    EXPECT_EQ(again["id"], first["id"]);
    EXPECT_EQ(killsOf(again, ada->Id()), std::pair(3, true));
    EXPECT_EQ(teamOf(again, ada->Id()), teamOf(first, ada->Id()));
}

TEST_F(ServerRooms, OnlyWhatPlayCanBringAboutIsBelieved) {
    auto ada = Enter("ada"), bob = Enter("bob");
    const Json room = Load(*ada);
    Load(*bob);
    const int master = ada->Id(), other = bob->Id();
    std::map<int, int> teams;
    for (const Json& user : room["users"]) teams[user["id"]] = user["team"];
    ASSERT_NE(teams[master], teams[other]);
    const std::vector<int> bots = BotsOf(room);
    const auto botOnTheSideOf = [&](int player) {
        return *std::ranges::find(bots, teams[player], [&](int bot) { return teams[bot]; });
    };
    const int mastersBot = botOnTheSideOf(master), othersBot = botOnTheSideOf(other);
    struct Case {
        TestPlayer& reporter;
        int source, target, event, told, believed;
        const char* why;
    };
    const Case cases[] = {
        {*ada, master, master, UfoShotDown, 3, 0, "none flies here"},
        {*ada, master, master, Checkpoint, 3, 0, "this is no race"},
        {*ada, othersBot, master, Kill, 3, 0, "nobody has died"},
        {*ada, master, master, KillStreak2, 3, 0, "nobody has died"},
        {*bob, other, other, TrapSuccess, 1, 0, "who has fired tells it"},
        {*ada, mastersBot, other, TrapSuccess, 1, 1, "no death goes with it"},
        {*bob, mastersBot, mastersBot, Death, 1, 0, "the master flies him"},
        {*ada, mastersBot, mastersBot, Death, 1, 1, ""},
        {*bob, mastersBot, other, Kill, 1, 0, "the victim tells it"},
        {*ada, mastersBot, master, Kill, 1, 0, "nobody shoots at his own side"},
        {*ada, mastersBot, other, Kill, 3, 1, "one death, one kill"},
        {*ada, other, other, KillStreak2, 1, 0, "it would have been told instead"},
        {*ada, mastersBot, other, Assist, 3, 1, "he has helped once"},
        {*ada, mastersBot, othersBot, Assist, 3, 1, "so has another"},
        {*bob, other, other, MothershipKill, 1, 0, "the master steers it"},
        {*ada, master, other, MothershipKill, 3, 1, "the enemy has one"},
        {*ada, other, other, FirstBlood, 1, 0, "he tells it himself"},
        {*bob, other, other, FirstBlood, 3, 1, "there is one first time"},
        {*bob, other, other, Survivor, 1, 0, "the battle isn't over"},
        {*bob, other, other, Death, 1, 1, ""},
        {*bob, other, othersBot, ScoreKill, 3, 0, "nobody shoots at his own side"},
        {*bob, other, other, KillStreak2, 3, 0, "his own death is no success of his"},
        {*bob, mastersBot, mastersBot, Death, 1, 0, "the master flies him"},
        {*bob, master, master, KillStreak2, 1, 0, "that death was none"},
        {*bob, other, other, CannonStreak2, 100, 8, "he has hardly shot down anybody"},
    };
    const auto countRefusals = [](TestPlayer& reporter, const VessikRequest& event, int times) {
        for (int i = 0; i < times; ++i) reporter.Tell(event);
        reporter.Ask(Request("PersonalOffers"), "PersonalOffers");
        return std::ranges::count_if(reporter.Passed(), [](auto& name) { return name.starts_with("error"); });
    };
    for (const Case& one : cases) {
        EXPECT_EQ(one.told - countRefusals(one.reporter, Event(one.source, one.target, one.event), one.told),
                  one.believed)
            << one.event << ": " << one.why;
    }
    EXPECT_GT(countRefusals(*bob, Event(other, other, Death), 100), 80) << "nobody dies so fast";
    EXPECT_EQ(countRefusals(*ada, Event(master, master, FirstBlood), 1), 0) << "she doesn't know of his yet";
    const Json later = Load(*ada);
    for (const Json& user : later["users"]) {
        const Json& counts = user["statistics"];
        EXPECT_EQ(std::ranges::count(counts, Json{FirstBlood, 1}), user["id"] == other) << user["id"];
    }
}

TEST_F(ServerRooms, ADoubleKillIsOneThoughItsVictimsFallAtOnceOnTwoClients) {
    auto ada = Enter("ada"), bob = Enter("bob");
    const Json room = Load(*ada);
    Load(*bob);
    std::map<int, int> teams;
    for (const Json& user : room["users"]) teams[user["id"]] = user["team"];
    const std::vector<int> bots = BotsOf(room);
    const int victim = *std::ranges::find(bots, teams[bob->Id()], [&](int bot) { return teams[bot]; });
    std::vector<int> counted;
    for (const auto& [client, fallen] : {std::pair(ada.get(), victim), {bob.get(), bob->Id()}}) {
        client->Tell(Event(fallen, fallen, Death));
        client->Tell(Event(fallen, ada->Id(), Kill));
        for (int i = 0; i < 2; ++i) counted.push_back(bob->WaitForRoomEvent(BattleEvent)["event_key"]);
    }
    EXPECT_EQ(counted, (std::vector<int>{Death, Kill, Death, KillStreak2}));
}

TEST(Battle, ALongStreakCountsRightThoughEachVictimSitsAtAnotherDevice) {
    using enum Model::BattleEvent;
    const Content content = Content::Load("server/data");
    Battle battle(1, 1, {content.FindMode(VessikRoomType::BeginnerTdm), 1, 300, 10}, content, 0);
    constexpr int Ada = 1;
    int victim = 2;
    std::vector<BattleEvent> counted;
    for (BattleEvent told : {Kill, Kill, KillStreak3, KillStreak4, KillStreak5, KillStreak6, Kill, Kill})
        counted.push_back(battle.StepOfStreak({told, Ada, Ada, victim++, true, true, true}, 1));
    EXPECT_EQ(counted,
              (std::vector{Kill, KillStreak2, KillStreak3, KillStreak4, KillStreak5, KillStreak6, Kill, Kill}));
}

TEST_F(ServerRooms, APilotDiesOnceThoughHisMasterLeavesAtThatMoment) {
    auto ada = Enter("ada"), bob = Enter("bob");
    const int bot = BotsOf(Load(*ada)).front();
    Load(*bob);
    EXPECT_EQ(bob->WaitFor("MasterClientUpdate")["user_id"], ada->Id());
    ada->Tell(Event(bot, bot, Death));
    bob->WaitForRoomEvent(BattleEvent);
    ada->Tell(Request("RoomQuit"));
    EXPECT_EQ(bob->WaitFor("MasterClientUpdate")["user_id"], bob->Id());
    EXPECT_EQ(bob->Ask(Event(bot, bot, Death), "error")["status"], 2503);
    clock->PutForward(5);
    bob->Tell(Event(bot, bot, Death));
    EXPECT_EQ(bob->WaitForRoomEvent(BattleEvent)["user_id"], bot) << "he has come back since";
}

TEST(Payment, AKillStreakCountsOnceHoweverLongItGets) {
    using enum Model::BattleEvent;
    constexpr int Weekly = 2, ScoreKillStreaks = 204;
    const Content content = Content::Load("server/data");
    Random random;
    Turn turn({}, {}, content, random, 0);
    const Battle battle(1, 1, {content.FindMode(VessikRoomType::BeginnerTdm), 1, 300, 10}, content, 0);
    Participant ada{};
    ada.events = {{Kill, 2}, {KillStreak2, 2}, {KillStreak3, 1}, {KillStreak4, 1}};  // two of them, one with four kills
    Settle(turn, battle, ada, {}, 0);
    EXPECT_EQ(turn.player.quests[Weekly].counters[ScoreKillStreaks], 2);
    ada.events = {{Kill, 1}, {KillStreak3, 1}};  // with a mothership in between
    Settle(turn, battle, ada, {}, 0);
    EXPECT_EQ(turn.player.quests[Weekly].counters[ScoreKillStreaks], 3);
}

TEST(Referee, AsksWhatIsPossibleAndNotHowLateItIsTold) {
    const Content content = Content::Load("server/data");
    const Mode& race = *content.FindMode(VessikRoomType::PathFlight);
    struct Case {
        BattleEvent event;
        int seconds, told, believed;
    };
    constexpr Case cases[] = {
        {BattleEvent::Checkpoint, 0, 20, 3},
        {BattleEvent::Checkpoint, 60, 20, 20},
        {BattleEvent::Death, 0, 20, 3},
        {BattleEvent::Death, 60, 12, 12},
    };
    for (const auto& [event, seconds, told, believed] : cases) {
        Referee referee(race, content);
        const Referee::Report own{event, 1, 1, 1, false, true, false};
        int count = 0;
        for (int i = 0; i < told; ++i) count += referee.Believes(own, seconds);
        EXPECT_EQ(count, believed) << int(event) << " after " << seconds;
    }
}

TEST_F(ServerRooms, ComingAndGoingInBurstsIsRefused) {
    auto ada = Enter("ada");
    Load(*ada);
    int joined = 0;
    for (int connection = 0; connection < 3; ++connection) {  // a new one gives no new allowance
        auto eve = SignIn("eve");
        for (int count = 0; count < 50; ++count) {
            eve->Tell(Request("RoomSearch").Parameter("room_type", BeginnerTdm));
            eve->Tell(Request("RoomQuit"));
        }
        eve->Ask(Request("PersonalOffers"), "PersonalOffers");
        joined += int(std::ranges::count(eve->Passed(), "RoomJoined"));
    }
    EXPECT_GT(joined, 5) << "who changes his mind now and then isn't meant";
    EXPECT_LT(joined, 30);
    ada->Ask(Request("PersonalOffers"), "PersonalOffers");
    EXPECT_EQ(PresentIn(Load(*ada)).size(), 10u);
}

TEST_F(ServerRooms, ABattleTakesFewNewcomersAtOnceAndTheOthersGetAnother) {
    auto ada = Enter("ada");
    const int room = Load(*ada)["id"];
    int guestsOfAda = 0;
    for (const char* name : {"eve", "ian"}) {
        auto guest = SignIn(name);
        for (int count = 0; count < 15; ++count) {
            const Json joined = guest->Ask(Request("RoomSearch").Parameter("room_type", BeginnerTdm), "RoomJoined");
            guestsOfAda += joined["id"] == room;
            guest->Tell(Request("RoomQuit"));
        }
    }
    EXPECT_GE(guestsOfAda, 9) << "as many friends may come together";
    EXPECT_LT(guestsOfAda, 15);
}

TEST_F(ServerRooms, WhoIsStillLoadingAtTheEndIsSentHome) {
    auto ada = Enter("ada"), bob = Enter("bob");
    Load(*ada);
    ada->Tell(Request("TestFinish"));
    ada->WaitForRoomEvent(Result);
    EXPECT_EQ(bob->Ask(Request("RoomLoaded").Parameter("taurel_id", bob->Id()), "error")["status"], 2100);
    EXPECT_EQ(bob->WaitFor("error")["status"], 1000);
}

TEST_F(ServerRooms, WhoseBattleEndedSoonAfterHeCameGetsOneThatLasts) {
    Stop();
    options.startLevel = 10;
    Start();
    constexpr int TeamDeathMatch = 2;
    const auto search = [](TestPlayer& player, int mode) {
        return player.Ask(Request("RoomSearch").Parameter("room_type", mode), "RoomJoined")["id"].get<int>();
    };
    auto eve = Enter("eve");
    const int held = Load(*eve)["id"];
    for (const bool hasLoaded : {true, false}) {
        auto ada = SignIn("ada"), bob = SignIn("bob");
        for (TestPlayer* player : {ada.get(), bob.get()}) search(*player, TeamDeathMatch);
        Load(*ada);
        if (hasLoaded) Load(*bob);
        ada->Tell(Request("TestFinish"));
        ada->WaitForRoomEvent(Result);
        if (!hasLoaded) bob->Tell(Request("RoomLoaded").Parameter("taurel_id", bob->Id()));
        const int next = search(*ada, BeginnerTdm);
        EXPECT_NE(next, held) << hasLoaded;
        EXPECT_EQ(search(*bob, BeginnerTdm), next) << "they meet again";
        for (TestPlayer* player : {ada.get(), bob.get()}) player->Tell(Request("RoomQuit"));
    }
}

TEST_F(ServerRooms, OnlyABattleThatIsPaidCountsForTheTaskToTakePart) {
    const auto countBattles = [](TestPlayer& player) {
        return player.Ask(Request("QuestsGet"), "Quests")["quests"][1]["tasks"][0]["counter"].get<int>();
    };
    auto ada = Enter("ada");
    Load(*ada);
    ada->Tell(Request("RoomQuit"));
    EXPECT_EQ(countBattles(*ada), 0);
    ada->Ask(Request("RoomSearch").Parameter("room_type", BeginnerTdm), "RoomJoined");
    Load(*ada);
    ada->Tell(Request("TestFinish"));
    ada->WaitForRoomEvent(Result);
    EXPECT_EQ(countBattles(*ada), 1);
}

TEST_F(ServerRooms, TimeInGameCountsFromWhenAPlayerCame) {
    const auto secondsOf = [](TestPlayer& player) {
        return player.WaitFor("UpdateProfile")["statistic"]["play_room_seconds_count"].get<int>();
    };
    auto ada = Enter("ada");
    Load(*ada);
    clock->PutForward(40);
    auto bob = Enter("bob");
    Load(*bob);
    clock->PutForward(10);
    ada->Tell(Request("TestFinish"));
    EXPECT_NEAR(secondsOf(*ada), 50, 5);
    EXPECT_NEAR(secondsOf(*bob), 10, 5);
}

TEST_F(ServerRooms, ABattleThatCannotBeStoredEndsWithoutPay) {
    auto ada = Enter("ada");
    Load(*ada);
    ada->Ask(Request("User"), "SessionReward");
    Database disk(folder / "players.db");
    disk.Run("CREATE TRIGGER full BEFORE UPDATE ON players BEGIN SELECT RAISE(FAIL, 'disk is full'); END");
    ada->Tell(Request("TestFinish"));
    const Json result = ada->WaitForRoomEvent(Result);
    for (const Json& entry : result["stat"]) EXPECT_TRUE(entry["rewards"].empty());
    ada->WaitFor("error");
    disk.Run("DROP TRIGGER full");
    EXPECT_EQ(ada->Ask(Request("User"), "UpdateProfile")["statistic"]["play_count"], 0);
}

TEST_F(ServerRooms, ACustomRoomIsJoinedByItsNumber) {
    auto ada = SignIn("ada"), bob = SignIn("bob");
    const auto create = Request("RoomCreate")
                            .Parameter("force_transport", 3)
                            .Parameter("room_type", BeginnerTdm)
                            .Parameter("type_win_count", 99)
                            .Parameter("seconds_count", 600)
                            .Parameter("map_id", 4)
                            .Parameter("public", true)
                            .Parameter("knife_only", false)
                            .Parameter("map_changable", false)
                            .Parameter("max_users_count", 2);
    const Json room = ada->Ask(create, "RoomJoined");
    EXPECT_EQ(room["map_id"], 4);
    EXPECT_EQ(room["custom"], true);
    const auto join = Request("RoomJoinCustom").Parameter("room_id", room["id"].get<int>());
    EXPECT_EQ(bob->Ask(join, "RoomJoined")["unique_id"], room["unique_id"]);
    EXPECT_EQ(SignIn("eve")->Ask(join, "error")["status"], 34);
    EXPECT_EQ(PresentIn(Load(*ada)).size(), 2u);
}

}  // namespace Corvane::Falvora::Server
