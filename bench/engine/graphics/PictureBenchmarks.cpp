#include <benchmark/benchmark.h>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Land.h"
#include "engine/graphics/LensFlare.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/ShaderGlobals.h"
#include "engine/graphics/TerrainRenderer.h"
#include "engine/graphics/TrailRenderer.h"
#include "engine/graphics/WaterSurface.h"
#include "engine/graphics/Window.h"

using namespace Kite;

namespace {

constexpr float FrameTime = 1 / 30.0f;

/// A battle as the eyes see it: 20,000 triangles of land to be seen, 12 aircraft of 2,000,
/// 30 trails, burning engines, a wreck's smoke and 60 widgets.
class BattleScene {
public:
    explicit BattleScene(Window* window)
        : _clock(std::make_shared<ManualClock>()), world(_clock), _graphics(world.AddPart<Graphics>(window)) {
        SceneObject& eye = world.Create("Eye");
        eye.SetPose({0, 420, -2500}, FromEulerDegrees(6, 0, 0));
        eye.Add<Camera>();
        eye.Add<PostProcess>();
        world.Create("Sea").Add<WaterSurface>();
        world.Create("Sun").Add<LensFlare>().isFarAway = true;

        Land shape;
        shape.points = 161;
        shape.size = {8000, 8000};
        world.Create("Land").Add<TerrainRenderer>().SetHeights(shape.Build());

        MeshBuilder builder;
        builder.Sphere(1.6f, 44, {{1, 1, 1, 1}, 1});
        std::shared_ptr<const Mesh> aircraft = builder.Build();
        for (int i = 0; i < 12; ++i) {
            SceneObject& object = world.Create("Aircraft");
            object.SetPose({float(i % 4 - 2) * 14, 410 + float(i / 4) * 9, -2460 + float(i) * 9},
                           FromEulerDegrees(0, float(i * 7 - 40), 20));
            object.SetLocalScale({1, 0.8f, 5});
            object.Add<MeshRenderer>().mesh = aircraft;
            SceneObject& engine = world.Create("Engine", &object);
            engine.SetLocalPosition({0, 0, -1.6f});
            engine.SetLocalRotation(FromEulerDegrees(0, 180, 0));
            auto& flame = engine.Add<ParticleSystem>();
            flame.rate = 120;
            flame.lifetime = {0.1f, 0.2f};
            flame.speed = {4, 6};
            flame.isInWorldSpace = false;
            flame.isAdditive = true;
            _aircraft.push_back(&object);
        }
        for (int i = 0; i < 30; ++i) {
            SceneObject& tip = world.Create("Tip", _aircraft[std::size_t(i % 12)]);
            tip.SetLocalPosition({i < 12 ? 5.0f : -5.0f, float(i / 24), 0});
            tip.Add<TrailRenderer>().width = 0.4f;
        }
        SceneObject& wreck = world.Create("Wreck");
        wreck.SetPose({40, 400, -2380}, FromEulerDegrees(-90, 0, 0));
        auto& smoke = wreck.Add<ParticleSystem>();
        smoke.rate = 60;
        smoke.lifetime = {3, 4};
        smoke.speed = {6, 9};
        smoke.size = {5, 9};
        smoke.look = SpriteShape::Puff;

        for (std::uint32_t i = 0; i < 60; ++i) {
            float x = 20 + float(i % 20) * 62, y = 20 + float(i / 20) * 30;
            for (Vector2 corner : {Vector2(0, 0), Vector2(0, 24), Vector2(56, 24), Vector2(56, 0)}) {
                _canvas.vertices.push_back({Vector2(x, y) + corner, {0, 0}, 0x60402010});
            }
            for (std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) _canvas.indices.push_back(i * 4 + corner);
            _canvas.commands.push_back({DrawList2D::Command::Kind::Draw, nullptr, false, i * 6, 6});
        }
        _graphics.canvases = &_canvases;
        for (int i = 0; i < 60; ++i) Step();
    }

    void Step() {
        _clock->seconds += FrameTime;
        for (SceneObject* object : _aircraft) {
            object->SetPosition(object->Position() + object->Forward() * 0.5f);
            object->SetRotation(object->Rotation() * FromEulerDegrees(0, 1, 0));
        }
        world.Frame();
        _graphics.ShowPicture();
    }

    int Triangles() const { return _graphics.GetRenderer()->LastFigures().triangles; }

private:
    std::shared_ptr<ManualClock> _clock;
    World world;
    Graphics& _graphics;
    std::vector<SceneObject*> _aircraft;
    DrawList2D _canvas;
    std::vector<const DrawList2D*> _canvases{&_canvas};
};

/// Drawn at 1280x720; 30 a second or more are wanted in software.
void DrawBattle(benchmark::State& state) {
    auto window = Window::Open({.title = "", .isOffscreen = true});
    if (!window) return state.SkipWithError("nothing can be drawn here");
    Quality::SetLevel(int(state.range(0)));
    BattleScene battle(window.get());
    for (auto _ : state) battle.Step();
    state.counters["triangles"] = battle.Triangles();
    state.counters["frames/s"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(DrawBattle)->ArgName("quality")->DenseRange(0, 2)->Unit(benchmark::kMillisecond)->UseRealTime();

/// The same without a window: what gathering and flying particles cost.
void GatherBattle(benchmark::State& state) {
    BattleScene battle(nullptr);
    for (auto _ : state) battle.Step();
}
BENCHMARK(GatherBattle)->Unit(benchmark::kMicrosecond);

}  // namespace
