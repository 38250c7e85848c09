#include <benchmark/benchmark.h>

#include <bit>

#include "bench/battle/BattleOfPilots.h"

namespace Corvane::Falvora {

/// Changes when anybody ends anywhere else, or with other health.
static std::uint32_t HashOf(const BattleUnitsHolder& units) {
    std::uint32_t hash = 2166136261u;
    for (const Ref<Unit>& unit : units.GetUnits()) {
        const Vector3 position = unit->Object().Position();
        for (float value : {position.x, position.y, position.z, unit->Data()->Status().CurrentHealth()})
            hash = (hash ^ std::bit_cast<std::uint32_t>(value)) * 16777619u;
    }
    return hash;
}

/// Two minutes of ten aircraft, two motherships with their guns and air defence, from when they meet; each frame has
/// one physics step. Aim: under 1 ms.
static void FrameOfABattleOfTen(benchmark::State& state) {
    constexpr int ApproachFrames = 1000;
    BattleOfPilots battle({.map = "Archipelago"}, 1);
    for (int i = 0; i < ApproachFrames; ++i) battle.Frame();
    for (auto _ : state) battle.Frame();
    state.SetLabel("state " + std::to_string(HashOf(battle.Get<BattleUnitsHolder>())));
}
BENCHMARK(FrameOfABattleOfTen)->Iterations(6000)->Unit(benchmark::kMicrosecond);

}  // namespace Corvane::Falvora
