#include "engine/physics/RigidBody.h"
#include "engine/ui/Text.h"
#include "flight/debug/AircraftDebug.h"
#include "flight/debug/AircraftSketch.h"
#include "game/dev/TestUi.h"
#include "tests/units/aircraft/AircraftTest.h"

namespace Corvane::Falvora {
namespace {

using FlightDebug = AircraftTest;

TEST_F(FlightDebug, DrawsTheFlightOverTime) {
    Unit& bot = Fly(501);
    Spawn(bot, 180);
    SceneObject& model = *bot.Doll();
    auto& debug = model.Add<AircraftDebug>();
    debug.SetTrackSpeed(true);
    debug.SetTrackAngularVelocity(true);
    Seconds(1);
    const GraphOverlay& graphs = GraphOverlay::Of(world);
    ASSERT_TRUE(graphs.Values("total_speed"));
    EXPECT_NEAR(graphs.Values("total_speed")->back(), Flight(bot).SpeedModulo, 1e-3f);
    EXPECT_GT(graphs.Values("ang_vel_avg")->size(), 40u);
    EXPECT_FALSE(graphs.Values("aoa"));
    EXPECT_EQ(graphs.Object().ChildCount(), 2) << "a field for each group";
    model.DestroyComponent(debug);
    world.Frame();
    EXPECT_FALSE(graphs.Values("total_speed"));
    EXPECT_EQ(graphs.Object().ChildCount(), 0);
}

TEST_F(FlightDebug, SketchesWhereTheForcesAct) {
    Unit& bot = Fly(501);
    SceneObject& engine = world.Create("Nozzle", bot.Doll());
    engine.Add<Engine>();
    Frame frame;
    bot.Doll()->Add<AircraftSketch>().Show(frame);
    const auto reaches = [&](const Vector3& point) {
        return std::ranges::any_of(frame.ribbonPoints,
                                   [&](auto& end) { return Distance(end.position, point) < 0.01f; });
    };
    EXPECT_TRUE(reaches(engine.Position() + engine.Forward() * 3.0f));
    EXPECT_TRUE(reaches(Model(bot).GetHullPhysicalParameters()->Wings().GetApplicationPoint(
        bot.Object().Position(), bot.Object().Rotation(), SurfaceOrientation::Left)));
}

}  // namespace
}  // namespace Corvane::Falvora
