#include <benchmark/benchmark.h>

#include "engine/graphics/LandTile.h"

using namespace Kite;

namespace {

/// One square of a map in each detail. In flight the game builds no more than one of them for a picture.
void BuildLand(benchmark::State& state, const char* heights, const char* colors) {
    Assets assets("assets");
    const auto map = assets.Load<HeightMap>(heights);
    const auto look = assets.Load<LandColors>(colors);
    if (!map || !look) return state.SkipWithError("there is no such map");
    std::vector<LandTile> tiles = CutLand(*map);
    const Vector3 sun = Normalize(Vector3(-0.7f, 0.45f, 0.5f));
    std::size_t next = 0;
    for (auto _ : state) tiles[next++ % tiles.size()].Build(int(state.range(0)), *map, *look, sun);
}
BENCHMARK_CAPTURE(BuildLand, Fjord, "Maps/Fjord", "Maps/FjordColors")
    ->ArgName("detail")
    ->DenseRange(0, 2)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(BuildLand, Canyon, "Maps/Canyon", "Maps/CanyonColors")
    ->ArgName("detail")
    ->DenseRange(0, 2)
    ->Unit(benchmark::kMicrosecond);

}  // namespace
