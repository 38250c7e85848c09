#include <gtest/gtest.h>

#include "tests/TestWorld.h"

namespace Kite {
namespace {

struct Runner : Component {
    Routine Count(int times) {
        for (int i = 0; i < times; ++i) {
            story += std::to_string(i);
            co_await NextFrame();
        }
        story += "e";
    }
    Routine Chain() {
        story += "(";
        co_await Count(2);
        story += ")";
    }
    Routine Waits(RoutineWait wait) {
        co_await wait;
        story += "w";
    }
    Routine StopsItself() {
        story += "a";
        self.Stop();
        story += "b";
        co_await NextFrame();
        story += "c";
    }
    Routine FailsInside() {
        try {
            co_await Fails();
        } catch (const Error&) {
            story += "caught";
        }
        co_await Fails();
    }
    Routine Fails() {
        co_await NextFrame();
        throw InvalidOperationError("stall");
    }
    std::string story;
    RoutineHandle self;
};

class Routines : public testing::Test {
protected:
    TestWorld world;
    Runner& runner = world.Create("runner").Add<Runner>();
};

TEST_F(Routines, TheFirstStretchRunsInsideTheCallAndOthersCanBeAwaited) {
    auto handle = runner.StartRoutine(runner.Chain());
    EXPECT_EQ(runner.story, "(0");
    world.Frame();
    EXPECT_EQ(runner.story, "(01");
    world.Frame();
    EXPECT_EQ(runner.story, "(01e)");
    EXPECT_FALSE(handle.IsRunning());
}

TEST_F(Routines, WaitsFollowTheClockThatTheyName) {
    struct Case {
        const char* name;
        RoutineWait wait;
        int framesAtScaleZero, framesAtScaleOne;  // of 0.1 s, until it has gone on
    };
    for (const Case& c : {Case{"scaled", Seconds(0.25f), -1, 3}, Case{"real", RealSeconds(0.25f), 3, 3},
                          Case{"none", Seconds(0), 1, 1}}) {
        for (float scale : {0.0f, 1.0f}) {
            Time::SetScale(scale);
            runner.story.clear();
            auto handle = runner.StartRoutine(runner.Waits(c.wait));
            int frames = 0;
            while (runner.story.empty() && frames < 10) {
                world.Frame(0.1f);
                ++frames;
            }
            EXPECT_EQ(frames == 10 ? -1 : frames, scale == 0 ? c.framesAtScaleZero : c.framesAtScaleOne)
                << c.name << scale;
            handle.Stop();
        }
    }
}

TEST_F(Routines, EndWithTheirHostAndMayStopThemselves) {
    auto handle = runner.StartRoutine(runner.Count(5));
    runner.Object().SetActive(false);
    EXPECT_FALSE(handle.IsRunning());
    runner.Object().SetActive(true);

    runner.story.clear();
    runner.self = runner.StartRoutine(runner.StopsItself());
    EXPECT_EQ(runner.story, "ab") << "a handle is stored only after the first stretch";
    world.Frame();
    EXPECT_EQ(runner.story, "abc");

    runner.story.clear();
    world.StartRoutine(runner.Count(5));  // on the world, but its method's object is gone
    runner.Object().Destroy();
    world.Frame();
    EXPECT_EQ(world.routines.Count(), 0);
}

TEST_F(Routines, FailuresPassThroughWhoWaits) {
    ExpectExceptions();
    LogCapture log;
    runner.StartRoutine(runner.FailsInside());
    world.Frames(3);
    EXPECT_EQ(runner.story, "caught");
    EXPECT_TRUE(log.Has(LogLevel::Error, "Routine of Runner: InvalidOperationException: stall"));
}

TEST_F(Routines, ResumeInTheOrderInWhichTheyWereStarted) {
    runner.StartRoutine(runner.Waits(NextFrame()));
    runner.StartRoutine(runner.Count(3));
    runner.StartRoutine(runner.Waits(Until([this] { return runner.story.size() > 2; })));
    world.Frame();
    EXPECT_EQ(runner.story, "0w1w");
}

TEST_F(Routines, NobodyIsAskedForAConditionOnceHeIsGone) {
    struct Tower : Tracked {
        Routine Wait() {
            co_await Until([this] { return isClear; });
        }
        bool isClear = false;
    };
    auto tower = std::make_unique<Tower>();
    auto waiting = world.StartRoutine(tower->Wait());
    tower.reset();
    world.Frame();
    EXPECT_FALSE(waiting.IsRunning());
}

}  // namespace
}  // namespace Kite
