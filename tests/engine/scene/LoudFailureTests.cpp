/*
 * Checks that mistakes surface as exceptions or logged errors that name the culprit, and that
 * awkward orders of calls do no harm. Services are left out, continuations throw and worlds end
 * out of order; the tests then look at the message and at counters of what still ran.
 */
#include <gtest/gtest.h>

#include "engine/scene/Promise.h"
#include "tests/TestWorld.h"

namespace Kite {
namespace {

struct Radar {};
struct Stopwatch {
    using MadeOnDemand = Stopwatch;
};
struct Mast {
    explicit Mast(Radar&) {}
};

struct Scope : Component {
    void Init(Radar&) {}
    void OnCreate() override { ++calls; }
    void OnFrame() override { ++calls; }
    void OnDestroy() override { ++calls; }
    static inline int calls = 0;
};

struct Early : Component {
    static void Describe(Type<Early>& type) { type.RunsAt(FrameOrder::PilotInput); }
    void OnFrame() override {}
};
struct MakesEarly : Component {
    void OnFrame() override {
        // Adds a component of an earlier order while the frame is under way. If that pushed this
        // one back in the walk, it would be called again and frames would reach 2.
        if (++frames == 1) Object().Add<Early>();
    }
    int frames = 0;
};

// What is kept across a wait must own its data or notice when its object is gone, as std::string
// and Ref do. A view, a span or a raw pointer is turned down.
static_assert(OutliveWaits<Component&, int, std::string, Ref<Component>>());
static_assert(!OutliveWaits<Component&, std::string_view>());
static_assert(!OutliveWaits<Component&, Component*>());
static_assert(!OutliveWaits<std::span<const int>>());

TEST(LoudFailure, AServiceThatNobodyRegisteredIsNamedWithWhoAsked) {
    Context context("MENU");
    context.Add<Mast>();
    // Stopwatch was not added; its MadeOnDemand alias lets the context make a fresh one for each
    // Resolve.
    EXPECT_NE(&context.Resolve<Stopwatch>(), &context.Resolve<Stopwatch>());
    try {
        context.Resolve<Mast>();
        FAIL();
    } catch (const KeyNotFoundError& error) {
        EXPECT_STREQ(error.what(), "Nobody offers Radar in MENU, which Mast asks for");
    }
}

TEST(LoudFailure, AComponentWithoutItsServicesGetsNoCallbacks) {
    ExpectExceptions();
    Context context("MAIN");
    TestWorld world;
    world.rootContext = &context;
    LogCapture log;
    SceneObject& object = world.Create("Scope");
    object.Add<Scope>();
    world.Frame();
    object.Destroy();
    world.Frame();
    // Without a Radar Init cannot be called, and then even OnDestroy is skipped.
    EXPECT_EQ(Scope::calls, 0);
    EXPECT_TRUE(log.Has(LogLevel::Error, "which Scope asks for"));
}

TEST(LoudFailure, TheFirstComponentOfAnEarlierOrderLetsNobodyTickTwice) {
    TestWorld world;
    auto& maker = world.Create("Maker").Add<MakesEarly>();
    world.Frame();
    EXPECT_EQ(maker.frames, 1);
}

TEST(LoudFailure, AContinuationThatThrowsIsLoggedUnlessItIsCaught) {
    ExpectExceptions();
    Tracked owner;
    LogCapture log;
    auto fail = [] { throw InvalidOperationError("stalled"); };
    // fail runs as soon as Then attaches it, before Catch is there, so the error must not be
    // logged at the throw itself.
    Promise::Resolved().Then(&owner, fail).Catch(&owner, [](const Failure&) {});
    EXPECT_EQ(log.Count(LogLevel::Error), 0);
    Promise::Resolved().Then(&owner, fail).Then(&owner, [] {});
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
    EXPECT_TRUE(log.Has(LogLevel::Error, "stalled"));
}

TEST(LoudFailure, WorldsShareNothingAndMayEndOldestFirst) {
    auto first = std::make_unique<TestWorld>(), second = std::make_unique<TestWorld>();
    auto third = std::make_unique<TestWorld>();
    World::Own<int>() = 3;
    second->MakeCurrent();
    EXPECT_EQ(World::Own<int>(), 0);
    first.reset();
    EXPECT_EQ(&World::Current(), second.get());
    second.reset();
    // third is current again once second is gone, and its 3 was kept apart from second's value,
    // which began at 0.
    EXPECT_EQ(World::Own<int>(), 3);
}

}  // namespace
}  // namespace Kite
