#include <gtest/gtest.h>

#include "core/LeadAiming.h"
#include "core/LinearEquation.h"
#include "core/RadarUtilities.h"
#include "tests/TestWorld.h"

namespace Corvane::Falvora {
namespace {

TEST(Aiming, AShotMeetsATargetThatFliesStraightOn) {
    struct Case {
        Vector3 target, velocity;
        float shotSpeed, time;
    };
    const Case cases[] = {
        {{0, 0, 100}, {0, 0, 50}, 150, 1},       // away
        {{0, 0, 100}, {0, 0, -50}, 150, 0.5f},   // towards the shooter
        {{100, 0, 0}, {0, 0, 30}, 50, 2.5f},     // across
        {{0, 0, 100}, {0, 0, 0}, 150, 0},        // at rest: aimed at as it is
        {{0, 0, 100}, {0, 0, -100}, 100, 0.5f},  // as fast as the shot, towards it
        {{0, 0, 100}, {0, 0, 100}, 100, 0},      // as fast as the shot, and gone
        {{0, 0, 100}, {0, 0, 200}, 100, 0},      // faster, and gone
    };
    for (const Case& each : cases) {
        EXPECT_NEAR(Utility::FirstOrderInterceptTime(each.shotSpeed, each.target, each.velocity), each.time, 1e-4f);
        const Vector3 met = each.target + each.velocity * each.time;
        EXPECT_LT(Distance(Utility::FirstOrderIntercept({}, {}, each.shotSpeed, each.target, each.velocity), met),
                  0.01f);
    }
}

TEST(Aiming, TheLeadCountsTheShootersOwnMotion) {
    // Both fly side by side: nothing to lead, though the world rushes by.
    const Vector3 together(0, 0, 200);
    EXPECT_EQ(Utility::FirstOrderIntercept({0, 0, 0}, together, 800, {300, 0, 0}, together), Vector3(300, 0, 0));
}

struct TestRadar {
    SceneObject& object;
    float power = 10, visibility = 1;
    SceneObject& Object() const { return object; }
    float Power() const { return power; }
    float Visibility() const { return visibility; }
};

TEST(Radar, SeesFurthestAheadAndLittleBehind) {
    TestWorld world;
    const TestRadar player{world.Create("Player")}, enemy{world.Create("Enemy")};
    player.object.SetPose({500, 100, 0}, FromEulerDegrees(0, 90, 0));
    const auto sees = [&](Vector3 fromTheSeat) {
        enemy.object.SetPosition(player.object.PointToWorld(fromTheSeat));
        return RadarUtilities::IsVisible(player, enemy);
    };
    struct Case {
        Vector3 direction;
        float reach;
    };
    for (const Case& each :
         {Case{{0, 0, 1}, 1000}, {{0, 0, -1}, 300}, {{0, 1, 0}, 700}, {{0, -1, 0}, 500}, {{1, 0, 0}, 700}}) {
        EXPECT_TRUE(sees(each.direction * (each.reach - 5)));
        EXPECT_FALSE(sees(each.direction * (each.reach + 5)));
    }
    const TestRadar hidden{enemy.object, 10, 0};
    EXPECT_FALSE(RadarUtilities::IsVisible(player, hidden));
}

TEST(LinearEquationTest, ReadsALineBothWays) {
    const LinearEquation line(0, 1, 2, 5);
    EXPECT_EQ(line.Evaluate(1), 3);
    EXPECT_EQ(line.EvaluateReverted(5), 2);
    EXPECT_EQ(LinearEquation(0, 4, 1, 4).EvaluateReverted(7), 0);
    EXPECT_THROW(LinearEquation(3, 1, 3, 2), InvalidOperationError);
}

}  // namespace
}  // namespace Corvane::Falvora
