// How a new player fares in whole battles on the real server, and what they pay him. The time that these take means
// nothing; read the lines that they print, and their counters.

#include <benchmark/benchmark.h>

#include <fstream>

#include "battle/MapCenter.h"
#include "battle/TargetsManager.h"
#include "battle/bots/BotManager.h"
#include "battle/path/PathFlightManager.h"
#include "data/StaticGameData.h"
#include "engine/scene/Time.h"
#include "game/dev/Autopilot.h"
#include "tests/server/OnlineBattle.h"
#include "units/ai/AircraftAiController.h"
#include "units/ai/BotFlightAssistant.h"

namespace Corvane::Falvora {
namespace {

/// Tells what a new player is given, in place of what is authored.
using Gift = std::function<void(Server::Json& newPlayer)>;

/// A player in the aircraft that he starts with, for whom a computer pilot of a fixed skill flies. He buys nothing.
class Newcomer : public OnlineBattleTest, IBotDifficulty {
public:
    struct Report {
        bool hasWon;
        int kills, deaths, pay;
        float seconds;
        int sunkShips, shipsGuns;  // by anybody
    };

    Newcomer(int seed, float skill, int level, const Gift& change = {}) : _skill(skill) {
        Log::ShowFrom(LogLevel::Error);
        if (change) ChangeGift(change);
        options.seed = seed;
        options.startLevel = level;
        _client = &AddClient();
        Random::Shared().Seed(seed);
    }
    ~Newcomer() override { TearDown(); }

    PlayerProfile& Profile() { return _client->Service<PlayerProfile>(); }
    /// Where the hub's button leads.
    VessikRoomType UsualMode() {
        const auto& rules = *_client->Service<IStaticDataAccessor>().GameData();
        const bool isBeginner = Profile().Level() < rules.FindGameMode(VessikRoomType::TeamDeathMatch).LevelRequirement;
        return isBeginner ? VessikRoomType::BeginnerTdm : VessikRoomType::TeamDeathMatch;
    }

    /// From the hub to the hub. The pay includes that for new levels.
    Report Fight(VessikRoomType mode) {
        constexpr float Longest = 700;  // seconds
        const int coins = Profile().Soft();
        if (!Join({_client}, mode)) throw InvalidOperationError("The battle doesn't start");
        Autopilot::Switch(_client->game.world, true);
        const float start = Time::Now();
        if (!PlayUntil([this] { return KeepSkill(), _client->Room().Finished(); }, Longest))
            throw InvalidOperationError("The battle doesn't end");
        const float seconds = Time::Now() - start;
        Play(1);

        const BattleProfile& player = *_client->Room().GetPlayer();
        const auto [own, best] = Scores();
        const Report report{own > best,
                            player.KillCount(),
                            player.DeathCount(),
                            Profile().Soft() - coins,
                            seconds,
                            CountOf(BattleEvent::MothershipKill),
                            CountOf(BattleEvent::MothershipCannonKill)};
        std::printf(
            "%-14s %-11s %4d:%-4d %3.0f s, %2d kills, %2d deaths, %4d coins; level %d, rating %d; %d ships, %d guns\n",
            EnumToText(mode).c_str(), _client->Service<BattleSettings>().mapName.c_str(), own, best, seconds,
            report.kills, report.deaths, report.pay, Profile().Level(), Profile().Mmr(), report.sunkShips,
            report.shipsGuns);
        std::fflush(stdout);
        _client->Room().QuitRoom();
        Await([this] { return !_client->IsInBattle() && _client->Panels(); });
        return report;
    }

private:
    float CalculateDifficultyOfBot(int) override { return _skill; }

    void ChangeGift(const Gift& change) {
        const std::filesystem::path content = folder / "content";
        std::filesystem::copy(options.content, content);
        Server::Json game = Server::Json::parse(std::ifstream(content / "game.json"));
        change(game["new_player"]);
        std::ofstream(content / "game.json") << game;
        options.content = content;
    }

    int CountOf(BattleEvent event) {
        int count = 0;
        for (const auto& participant : _client->Room().AllProfiles()) count += participant->GetEventsCount(event);
        return count;
    }

    /// The autopilot would fly as well as it can. This reaches each new one before its start.
    void KeepSkill() {
        Unit* unit = _client->Units().Player();
        if (!unit || unit == _flown.Get() || !unit->Parts().AircraftAiController) return;
        _flown = unit;
        Context& battle = *_client->game.world.scenes->Active().context;
        unit->Object().Get<BotFlightAssistant>()->Init(*this);
        unit->Parts().AircraftAiController->Init(
            _client->Room(), battle.Resolve<TargetsManager>(), *this, battle.TryResolve<BotManager>(),
            battle.TryResolve<PathFlightManager>(), battle.TryResolve<MapCenter>());
    }

    /// Of his side, and of the best other one.
    std::pair<int, int> Scores() {
        RoomManager& room = _client->Room();
        const auto sideOf = [&room](const BattleProfile& one) { return room.TeamsEnabled() ? one.Team() : one.Id(); };
        std::map<int, int> scores;
        for (const auto& participant : room.AllProfiles())
            scores[sideOf(*participant)] += room.GetPlayerScore(*participant);
        const int own = scores.extract(sideOf(*room.GetPlayer())).mapped();
        return {own, std::ranges::max(scores | std::views::values)};
    }

    void TestBody() override {}

    const float _skill;
    OnlineClient* _client = nullptr;
    Ref<Unit> _flown;
};

void Count(benchmark::State& state, const Newcomer::Report& report) {
    const auto add = [&state](const char* name, double value) {
        state.counters.try_emplace(name, 0, benchmark::Counter::kAvgIterations).first->second.value += value;
    };
    add("wins", report.hasWon);
    add("kills", report.kills);
    add("deaths", report.deaths);
    add("pay", report.pay);
    add("seconds", report.seconds);
    add("ships", report.sunkShips);
    add("guns", report.shipsGuns);
}

}  // namespace

/// His first six battles, by his skill in percent and a seed. Aim: the weak one wins about every second.
static void NewcomersFirstBattles(benchmark::State& state) {
    Newcomer newcomer(int(state.range(1)), float(state.range(0)) / 100, 1);
    for (auto _ : state) Count(state, newcomer.Fight(newcomer.UsualMode()));
}
BENCHMARK(NewcomersFirstBattles)
    ->ArgsProduct({{25, 75}, benchmark::CreateDenseRange(1, 8, 1)})
    ->Iterations(6)
    ->Unit(benchmark::kSecond);

/// The modes that open later, with some practice. Aim: each pays about as much in a minute as the others.
static void NewcomerInMode(benchmark::State& state) {
    constexpr float Skill = 0.6f;
    constexpr int Level = 5;
    Newcomer newcomer(1, Skill, Level);
    for (auto _ : state) Count(state, newcomer.Fight(VessikRoomType(state.range(0))));
}
BENCHMARK(NewcomerInMode)
    ->Arg(int(VessikRoomType::DeathMatch))
    ->Arg(int(VessikRoomType::Mothership))
    ->Arg(int(VessikRoomType::PathFlight))
    ->Iterations(5)
    ->Unit(benchmark::kSecond);

/// By his level, which brings better aircraft and opponents, and a seed. Aim: every second battle ends by a sinking.
static void MothershipBattles(benchmark::State& state) {
    constexpr int RatingOfALevel = 10;  // that is about how it grows
    const int level = int(state.range(0));
    const auto change = [&](Server::Json& gift) {
        gift["rating"] = gift["rating"].get<int>() + RatingOfALevel * level;
    };
    Newcomer player(int(state.range(1)), 0.6f, level, change);
    for (auto _ : state) Count(state, player.Fight(VessikRoomType::Mothership));
}
BENCHMARK(MothershipBattles)
    ->ArgsProduct({{4, 12, 18}, benchmark::CreateDenseRange(1, 3, 1)})
    ->Iterations(4)
    ->Unit(benchmark::kSecond);

/// The same pilot at level 12 in aircraft of both tiers, fully armed. Aim: the dearer one is felt.
static void PlayerInHisAircraft(benchmark::State& state) {
    static const Server::Json hangar[] = {
        {{"name", "Finch"},
         {"slots", {{"Cannon", "Hail 20"}, {"1", "Spark"}, {"2", "Spark"}, {"3", "Spark"}, {"4", "Lance"}}}},
        {{"name", "Sickle"},
         {"slots", {{"Cannon", "Torrent 20"}, {"1", "Flicker"}, {"2", "Flicker"}, {"3", "Lance"}, {"4", "Lance"}}}}};
    const Server::Json& aircraft = hangar[state.range(0)];
    Newcomer player(int(state.range(1)), 0.6f, 12, [&](Server::Json& gift) { gift["aircraft"] = aircraft; });
    for (auto _ : state) Count(state, player.Fight(VessikRoomType::TeamDeathMatch));
    state.SetLabel(aircraft["name"]);
}
BENCHMARK(PlayerInHisAircraft)->ArgsProduct({{0, 1}, {1, 2}})->Iterations(10)->Unit(benchmark::kSecond);

}  // namespace Corvane::Falvora
