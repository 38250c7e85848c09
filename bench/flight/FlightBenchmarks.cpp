#include <benchmark/benchmark.h>

#include <chrono>
#include <cstring>

#include "tests/flight/FlightRig.h"

using namespace Corvane;

namespace {

/// Changes when the aircraft ends anywhere else, or otherwise turned, than before.
std::uint32_t HashOfFlight(const FlightRig& rig) {
    std::uint32_t hash = 2166136261u;
    const Vector3 position = rig.body.Position(), velocity = rig.body.Velocity();
    const Quaternion rotation = rig.body.Rotation();
    for (float value : {position.x, position.y, position.z, velocity.x, velocity.y, velocity.z, rotation.x, rotation.y,
                        rotation.z, rotation.w}) {
        std::uint32_t bits;
        std::memcpy(&bits, &value, sizeof bits);
        hash = (hash ^ bits) * 16777619u;
    }
    return hash;
}

/// Only the flight model's own step counts, so it is taken out of the world's. Always as many steps, for the hash.
void StepOfTheFlightModel(benchmark::State& state, FlightRig::Way way) {
    Assets assets("assets");
    FlightRig rig(assets.Load<PhysicalSettings>("Dolls/PhysicalSettings/Finch"), way);
    rig.aircraft.SetEnabled(false);
    int step = 0;
    for (auto _ : state) {
        if (++step % 200 == 0) rig.Input().SetArcadeDirection(FromEulerDegrees(0, float(step), 0) * Axis::Forward);
        const auto begin = std::chrono::steady_clock::now();
        rig.aircraft.OnStep();
        const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - begin;
        state.SetIterationTime(taken.count());
        rig.Step();
    }
    state.SetLabel("state " + std::to_string(HashOfFlight(rig)));
}

/// Aim: under 3 µs.
BENCHMARK_CAPTURE(StepOfTheFlightModel, ByForces, FlightRig::Way::Autopilot)
    ->Iterations(20000)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);
/// Aim: under 1 µs.
BENCHMARK_CAPTURE(StepOfTheFlightModel, Simple, FlightRig::Way::Casual)
    ->Iterations(20000)
    ->UseManualTime()
    ->Unit(benchmark::kMicrosecond);

}  // namespace
