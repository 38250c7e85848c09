#include <benchmark/benchmark.h>

#include "engine/input/Input.h"
#include "engine/sound/AudioSource.h"

using namespace Kite;

namespace {

/// Sixteen aircraft, each with engine, afterburner and wind, mixed for a frame of 16 ms.
void FrameOfABattlesSound(benchmark::State& state) {
    auto clock = std::make_shared<ManualClock>();
    World world(clock);
    world.AddPart<Input>();
    world.AddPart<SoundOutput>(SoundOutput::Device::Recorder);
    world.Create("camera").Add<AudioListener>();
    auto loop = std::make_shared<SoundClip>("loop", 32000, 1, std::vector<std::int16_t>(64000, 1000));
    for (int i = 0; i < 48; ++i) {
        AudioSource& source = world.Create("aircraft").Add<AudioSource>();
        source.Object().SetPosition({float(i), 0, 100});
        source.clip = loop;
        source.isLooping = true;
        source.spatialBlend = 1;
        source.pitch = 0.8f + 0.01f * float(i);
        source.Play();
    }
    for (auto _ : state) {
        clock->seconds += 0.016;
        world.Frame();
    }
}
BENCHMARK(FrameOfABattlesSound)->Unit(benchmark::kMicrosecond);

}  // namespace
