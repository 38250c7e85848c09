// How good the computer pilots are as opponents. The time that these take means nothing; read their counters.

#include <benchmark/benchmark.h>

#include <map>

#include "battle/TargetsManager.h"
#include "battle/events/BattleEventsCenter.h"
#include "bench/battle/BattleOfPilots.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora {
namespace {

constexpr const char* Maps[] = {"Fjord", "Archipelago", "Canyon", "Harbour", "Highlands", "Dunes"};
constexpr int FiveMinutes = int(300 / BattleOfPilots::FrameSeconds);

/// Watches a battle: of what aircraft die, and who is idle.
class Watcher : public Tracked {
public:
    explicit Watcher(BattleOfPilots& battle) : _battle(battle) {
        battle.Get<BattleEventsCenter>().OnKill.Subscribe(this, &Watcher::OnKill);
    }

    void Watch(int frames) {
        constexpr int FramesBetweenLooks = 25;
        for (int i = 0; i < frames && !_battle.Get<RoomManager>().Finished(); ++i) {
            _battle.Frame();
            seconds += BattleOfPilots::FrameSeconds;
            if (i % FramesBetweenLooks != 0) continue;
            for (const Ref<Unit>& unit : _battle.Get<BattleUnitsHolder>().GetUnits())
                if (unit->AircraftData() && unit->Parts().Target) LookAt(*unit);
        }
    }

    std::map<std::string, int> deaths{{"cannon", 0}, {"missile", 0}, {"defence", 0},
                                      {"ground", 0}, {"midair", 0},  {"border", 0}};
    std::map<int, int> kills;  // by user
    float longestIdle = 0;     // seconds for which somebody stayed in one place with no enemy near
    float seconds = 0;

private:
    static constexpr float Place = 1200, Near = 2000;  // m

    struct Stay {
        Vector3 place;
        float since;
    };

    void LookAt(Unit& unit) {
        const Vector3 position = unit.Object().Position();
        const Target* enemy = _battle.Get<TargetsManager>().GetNearestEnemyTo(unit.Parts().Target.Get());
        const bool isAlone = !enemy || Distance(enemy->Position(), position) > Near;
        Stay& stay = _stays.try_emplace(unit.Id(), Stay{position, seconds}).first->second;
        if (!isAlone || Distance(stay.place, position) > Place) stay = {position, seconds};
        longestIdle = std::max(longestIdle, seconds - stay.since);
    }

    void OnKill(Unit& victim, int killer, const std::vector<int>&, KillType type) {
        constexpr float Rammed = 20;  // a blow of so many times its health comes from no surface
        if (!victim.AircraftData()) return;
        const HitData& hit = *victim.Data()->Battle().LastHit();
        if (hit.WeaponKey == HitData::BORDER) {
            ++deaths["border"];
        } else if (hit.WeaponKey == HitData::COLLISION_DAMAGE_ID) {
            ++deaths[hit.Damage > Rammed * victim.Data()->Status().MaxHealth() ? "midair" : "ground"];
        } else if (hit.AttackerId < 0) {
            ++deaths["defence"];
        } else {
            ++deaths[type == KillType::GunKill ? "cannon" : "missile"];
            ++kills[killer];
        }
    }

    BattleOfPilots& _battle;
    std::map<int, Stay> _stays;  // by unit
};

}  // namespace

/// A team deathmatch on each map: with the difficulty that a new player meets (-1), and with a fixed one in percent.
/// Aims: 15 kills by cannon and missile, less than a fifth of the deaths by ground and border, nobody idle for 20 s.
static void PilotsInFiveMinutes(benchmark::State& state) {
    BattleOfPilots battle({.map = Maps[state.range(0)]}, 1);
    if (state.range(1) >= 0) battle.SetDifficulty(float(state.range(1)) / 100);
    Watcher watcher(battle);
    for (auto _ : state) watcher.Watch(FiveMinutes);
    for (const auto& [cause, count] : watcher.deaths) state.counters[cause] = count;
    state.counters["idle"] = watcher.longestIdle;
    state.counters["seconds"] = watcher.seconds;
    state.SetLabel(Maps[state.range(0)]);
}
BENCHMARK(PilotsInFiveMinutes)
    ->ArgsProduct({benchmark::CreateDenseRange(0, std::size(Maps) - 1, 1), {-1, 100}})
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

/// Two pilots alone, again and again; the player is far away. Aim: the one of difficulty 1 wins most duels against
/// 0.25.
static void PilotsInDuels(benchmark::State& state) {
    BattleOfPilots battle({.mode = VessikRoomType::DeathMatch, .map = "Dunes", .duration = 3600, .bots = 2},
                          int(state.range(0)));
    battle.KeepPlayerAway();
    const int good = battle.Get<PlayerProfile>().Id() + 1, poor = good + 1;
    battle.Get<BotManager>().SetBotDifficultyOverride(good, 1);
    battle.Get<BotManager>().SetBotDifficultyOverride(poor, 0.25f);

    Watcher watcher(battle);
    for (auto _ : state) watcher.Watch(2 * FiveMinutes);
    state.counters["good"] = watcher.kills[good];
    state.counters["poor"] = watcher.kills[poor];
}
BENCHMARK(PilotsInDuels)->DenseRange(1, 2)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace Corvane::Falvora
