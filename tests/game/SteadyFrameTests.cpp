#include <gtest/gtest.h>

#include "game/GameWorld.h"
#include "tests/Allocations.h"
#include "tests/TemporaryFolder.h"

namespace Corvane::Falvora {
namespace {

class SteadyFrame : public FolderTest {};

TEST_F(SteadyFrame, AllocatesNothing) {
    auto clock = std::make_shared<ManualClock>();
    GameWorld game({.assets = "assets", .data = folder, .clock = clock});
    game.assets.AddFolder("tests/gallery");
    game.world.scenes->Load("Scenes/Gallery");
    auto run = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            clock->seconds += 1 / 60.0;
            game.Frame();
        }
    };
    run(600);  // until every particle system has had all its particles
    Allocations allocations;
    run(60);
    EXPECT_EQ(allocations.Count(), 0);
    auto counted = std::make_unique<int>(1);
    EXPECT_EQ(allocations.Count(), 1) << "this one is seen";
}

}  // namespace
}  // namespace Corvane::Falvora
