#include <benchmark/benchmark.h>

#include "tests/Allocations.h"
#include "tests/server/display/StagedBattle.h"
#include "ui/battle/awareness/HudLabel.h"

namespace Corvane::Falvora {
namespace {

class CrowdedDisplay : public StagedBattleTest {
public:
    void Measure(benchmark::State& state) {
        constexpr int Round = 377;  // frames after which the crowd is where it was
        if (!SetStage()) return state.SkipWithError("The battle has not begun");
        Crowd();
        run->Panels()->Object().Get<HudLabels>()->SetEnabled(state.range(0) != 0);
        int frame = 0;
        const auto next = [&] {
            StirCrowd(frame++ % Round);
            DisplayFrame();
        };
        while (frame < Round) next();  // every letter is drawn once

        const Allocations allocations;
        for (auto _ : state) next();
        state.counters["allocations"] = double(allocations.Count());
    }

private:
    void TestBody() override {}
};

/// With 30 targets and 10 missiles, all moving. Aim: under 0.3 ms, and no allocation. `apart` is whether the labels
/// keep off each other; the difference is what that costs.
void BattleDisplayFrame(benchmark::State& state) {
    CrowdedDisplay().Measure(state);
}
BENCHMARK(BattleDisplayFrame)->ArgName("apart")->Arg(1)->Arg(0)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
}  // namespace Corvane::Falvora
