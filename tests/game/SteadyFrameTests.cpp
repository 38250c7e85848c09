#include <gtest/gtest.h>
#include <sanitizer/allocator_interface.h>

#include "game/GameWorld.h"
#include "tests/TemporaryFolder.h"

namespace Corvane::Falvora {
namespace {

int allocations = 0;

class SteadyFrame : public FolderTest {
protected:
    static void Count(const volatile void*, std::size_t) { ++allocations; }
};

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
    __sanitizer_install_malloc_and_free_hooks(&SteadyFrame::Count, [](const volatile void*) {});
    allocations = 0;
    run(60);
    EXPECT_EQ(allocations, 0);
    auto counted = std::make_unique<int>(1);
    EXPECT_EQ(allocations, 1) << "this one is seen";
}

}  // namespace
}  // namespace Corvane::Falvora
