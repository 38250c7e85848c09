#pragma once

#include <memory>

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "tests/ExpectExceptions.h"

namespace Kite {

/// An engine without a window, with its clock in the test's hands.
///
///     TestWorld world;
///     auto& object = world.Create("Something");
///     world.Frame(0.25f);
class TestWorld : public World {
public:
    explicit TestWorld(Assets* assets = nullptr) : TestWorld(std::make_shared<ManualClock>(), assets) {}

    void Frame(float seconds = 0.02f) {
        clock->seconds += seconds;
        World::Frame();
    }
    void Frames(int count, float seconds = 0.02f) {
        for (int i = 0; i < count; ++i) Frame(seconds);
    }

    std::shared_ptr<ManualClock> clock;

private:
    TestWorld(std::shared_ptr<ManualClock> manual, Assets* assets) : World(manual, assets), clock(manual) {
        World::Frame();  // the first frame only sets the clocks
    }
};

}  // namespace Kite
