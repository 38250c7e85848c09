#include <benchmark/benchmark.h>

#include <atomic>
#include <cstdlib>
#include <new>

#include "engine/scene/Template.h"
#include "engine/scene/World.h"

using namespace Kite;

namespace {

struct Idle : Component {
    void OnFrame() override { ++frames; }
    int frames = 0;
};

struct Widget : Component {
    static void Describe(Type<Widget>& type) {
        type.Fields<&Widget::text, &Widget::size, &Widget::tint, &Widget::next>();
    }
    std::string text = "a caption of some length";
    Vector2 size{0.0f};
    Color tint;
    Ref<SceneObject> next;
};

struct ManyObjects {
    explicit ManyObjects(int count) {
        for (int i = 0; i < count; ++i) last = &world.Create("object").Add<Idle>();
        clock->seconds += 0.016;
        world.Frame();
    }
    std::shared_ptr<ManualClock> clock = std::make_shared<ManualClock>();
    World world{clock};
    Idle* last = nullptr;
};

/// Aim: under 0.25 ms.
void FrameOfTenThousandComponents(benchmark::State& state) {
    ManyObjects scene(10'000);
    for (auto _ : state) {
        scene.clock->seconds += 0.016;
        scene.world.Frame();
    }
    state.counters["frames"] = scene.last->frames > 0;
}
BENCHMARK(FrameOfTenThousandComponents)->Unit(benchmark::kMicrosecond);

/// Aim: under 2 ms, the widgets' layout included.
void CopyOfAPanelOfTwoHundredObjects(benchmark::State& state) {
    World world(std::make_shared<ManualClock>());
    SceneObject& panel = world.Create("panel");
    for (int i = 0; i < 199; ++i)
        panel.GetWorld().Create("part", i % 4 ? &panel.Child(i / 4) : &panel).Add<Widget>().next = &panel;
    for (auto _ : state) {
        world.Instantiate(panel).Destroy();
        state.PauseTiming();
        world.Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(CopyOfAPanelOfTwoHundredObjects)->Unit(benchmark::kMicrosecond);

}  // namespace
