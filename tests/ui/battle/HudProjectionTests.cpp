#include <gtest/gtest.h>

#include "ui/battle/awareness/HudProjection.h"

namespace Corvane::Falvora {
namespace {

const CameraView Square{.fieldOfView = 90};  // 100 m ahead, the picture is 200 m high

TEST(HudProjection, WhatIsOutOfSightStandsAtTheEdgeAndPointsAtIt) {
    const HudProjection projection(Square, {1920, 1080}, 1.5f);
    const struct {
        const char* what;
        Vector3 point;
        Vector2 position;
        bool isOnScreen;
        float degrees;
    } cases[] = {
        {"in sight", {50, -25, 100}, {180, -90}, true, 90},
        {"just within the border", {166.6f, 0, 100}, {599.76f, 0}, true, 90},
        {"just beyond it", {166.8f, 0, 100}, {600, 0}, false, 0},
        {"straight above", {0, 900, 100}, {0, 320}, false, 90},
        {"beyond a corner", {-500, -500, 100}, {-320, -320}, false, -135},
        {"behind, to the right", {10, 0, -100}, {600, 0}, false, 0},
        {"behind, above", {0, 10, -100}, {0, 320}, false, 90},
        {"straight behind", {0, 0, -100}, {0, -320}, false, -90},
        {"abeam", {-100, 0, 0}, {-600, 0}, false, 180},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.what);
        const HudPlace place = projection.Place(expected.point, 60);
        EXPECT_LT(Distance(place.position, expected.position), 0.1f);
        EXPECT_EQ(place.isOnScreen, expected.isOnScreen);
        EXPECT_NEAR(DeltaDegrees(place.angle * DegreesPerRadian, expected.degrees), 0, 0.1f);
    }
}

TEST(HudProjection, ASmallerAreaOnlyMovesWhatIsOutOfSight) {
    const HudProjection projection(Square, {1280, 720}, 1);
    EXPECT_NEAR(projection.Place({100, 0, 100}, 60, {400, 400}).position.x, 360, 0.1f);
    EXPECT_NEAR(projection.Place({300, 0, 100}, 60, {400, 400}).position.x, 160, 0.1f);
}

TEST(HudProjection, SignsAtTheEdgeSlideAroundInstruments) {
    const Box2D scores{{-200, 260}, {200, 400}};
    const auto moved = [&](Vector2 position, bool isOnScreen = false) {
        HudPlace place{.position = position, .isOnScreen = isOnScreen};
        place.KeepOutOf(scores);
        return place.position;
    };
    EXPECT_LT(Distance(moved({0, 320}), {0, 260}), 0.01f);
    EXPECT_LT(Distance(moved({160, 320}), {130, 260}), 0.01f);
    EXPECT_EQ(moved({400, 320}), Vector2(400, 320));
    EXPECT_EQ(moved({0, -320}), Vector2(0, -320));
    EXPECT_EQ(moved({0, 300}, true), Vector2(0, 300)) << "what is in sight stays on its target";
}

}  // namespace
}  // namespace Corvane::Falvora
