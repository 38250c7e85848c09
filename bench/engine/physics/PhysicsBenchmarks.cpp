#include <benchmark/benchmark.h>

#include <cstring>

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/World.h"

using namespace Kite;

namespace {

constexpr int Points = 256;
constexpr float LandSize = 20000;

class Hills : public Collider {
public:
    using Base = Collider;
    CollisionShape::Shared MakeShape() const override {
        std::vector<float> heights;
        for (int i = 0; i < Points * Points; i++) {
            const auto x = float(i % Points), z = float(i / Points);
            heights.push_back(300 + 250 * std::sin(x * 0.11f) * std::cos(z * 0.07f) +
                              40 * std::sin(x * 0.9f + z * 0.7f));
        }
        return CollisionShape::HeightField(Points, Points, std::move(heights), {LandSize, LandSize});
    }
};

/// A battle as the physics sees it: 64 aircraft over land, some too low, each steered and with its own rays.
struct Battle {
    Battle() {
        world.Create("Land").Add<Hills>();
        for (int i = 0; i < 64; i++) {
            SceneObject& unit = world.Create("Aircraft");
            SceneObject& model = world.Create("Model", &unit);
            model.Add<BoxCollider>().SetBox(ZeroVector, {2, 2, 15});
            model.Add<BoxCollider>().SetBox({0, 0, -1}, {12, 0.5f, 4});
            const float around = float(i) * 0.7f;
            unit.SetPose({3000 * std::sin(around), 500 + 10 * float(i), 3000 * std::cos(around)},
                         FromEulerDegrees(2, float(i) * 30, 0));
            auto& body = unit.Add<RigidBody>();
            body.SetMass(10000);
            body.SetContinuous(true);
            body.SetVelocity(unit.Forward() * 200.0f);
            bodies.push_back(&body);
        }
        for (int i = 0; i < 300; i++) {  // buildings and remote aircraft
            SceneObject& still = world.Create("Building");
            still.SetPosition({float(i % 20) * 400 - 4000, 300, float(i / 20) * 500 - 4000});
            still.Add<BoxCollider>().SetBox(ZeroVector, {30, 80, 30});
        }
        Frame();
    }

    void Frame() {
        clock->seconds += 0.02;
        world.Frame();
    }

    /// Forces, what an aircraft's surfaces do to the scene, and 300 rays.
    int Step() {
        int hits = 0;
        for (std::size_t i = 0; i < bodies.size(); i++) {
            RigidBody& body = *bodies[i];
            const Vector3 position = body.Position(), forward = body.Rotation() * Axis::Forward;
            body.AddForceAt({0, 98100, 0}, position);
            body.AddForceAt(forward * 20000.0f, position - forward * 5.0f);
            hits += bool(Physics::Raycast(position, -Axis::Up, 100000));
            hits += bool(Physics::Raycast(position + forward * 10.0f, forward, 1500));
            hits += bool(Physics::Raycast(position + forward * 10.0f, forward * 3.0f + Axis::Up, 800));
            hits += bool(Physics::Raycast(position + forward * 10.0f, forward * 3.0f - Axis::Up, 800));
            if (i < 44) hits += bool(Physics::Linecast(position - Axis::Up * 20.0f, bodies[i + 1]->Position()));
        }
        Frame();
        return hits;
    }

    /// Changes when anything moves another way than before.
    std::uint32_t Hash() const {
        std::uint32_t hash = 2166136261u;
        for (const RigidBody* body : bodies) {
            for (float value : {body->Position().x, body->Position().y, body->Position().z, body->Rotation().x}) {
                std::uint32_t bits;
                std::memcpy(&bits, &value, sizeof bits);
                hash = (hash ^ bits) * 16777619u;
            }
        }
        return hash;
    }

    std::shared_ptr<ManualClock> clock = std::make_shared<ManualClock>();
    World world{clock};
    std::vector<RigidBody*> bodies;
};

/// Aim: under 1 ms. Always as many steps, so that the hash can be compared.
void StepOf64BodiesAnd300Rays(benchmark::State& state) {
    Battle battle;
    int hits = 0;
    for (auto _ : state) hits += battle.Step();
    state.SetLabel("state " + std::to_string(battle.Hash()) + ", rays that hit " + std::to_string(hits));
}
BENCHMARK(StepOf64BodiesAnd300Rays)->Iterations(1000)->Unit(benchmark::kMicrosecond);

}  // namespace
