#include <benchmark/benchmark.h>

#include <chrono>
#include <cstring>

#include "engine/base/Log.h"
#include "tests/units/aircraft/AircraftTest.h"

namespace Corvane::Falvora {

namespace {

/// A hundred computer pilots' aircraft, each with all that a unit has, which never stop turning.
class CrowdInTheAir : public AircraftTest {
public:
    static constexpr int Count = 100;

    CrowdInTheAir() {
        for (int i = 0; i < Count; ++i)
            aircraft.push_back(&Create(501 + i % 2, {float(i % 10) * 400, 1500 + float(i), float(i / 10) * 400}));
        while (!aircraft.back()->Initialized()) world.Frame();
        for (Unit* unit : aircraft) {
            Spawn(*unit, 180);
            unit->Parts().InputController->SetThrottle(rooms, 1);
        }
    }

    /// One physics step and one frame.
    void Step() {
        if (++_steps % 50 == 0) {
            const Vector3 course = FromEulerDegrees(0, float(_steps), 0) * Axis::Forward;
            for (Unit* unit : aircraft) Model(*unit).AircraftInput().SetArcadeDirection(course);
        }
        world.Frame();
    }

    /// Changes when anybody ends anywhere else.
    std::uint32_t Hash() const {
        std::uint32_t hash = 2166136261u;
        for (const Unit* unit : aircraft) {
            const Vector3 position = unit->Object().Position();
            for (float value : {position.x, position.y, position.z}) {
                std::uint32_t bits;
                std::memcpy(&bits, &value, sizeof bits);
                hash = (hash ^ bits) * 16777619u;
            }
        }
        return hash;
    }

    std::vector<Unit*> aircraft;

private:
    void TestBody() override {}

    int _steps = 0;
};

}  // namespace

/// Aim: under 2 ms.
static void StepOf100Aircraft(benchmark::State& state) {
    Log::ShowFrom(LogLevel::Error);
    CrowdInTheAir crowd;
    for (auto _ : state) crowd.Step();
    state.SetLabel("state " + std::to_string(crowd.Hash()));
}
BENCHMARK(StepOf100Aircraft)->Iterations(1000)->Unit(benchmark::kMicrosecond);

}  // namespace Corvane::Falvora
