#include <limits>

#include "core/CoroutineRunner.h"
#include "core/PerformanceMetrics.h"
#include "core/PromiseUtils.h"
#include "core/Updater.h"
#include "data/TimeManager.h"
#include "tests/Allocations.h"
#include "tests/InTimeZone.h"
#include "tests/TestGame.h"

namespace Corvane::Falvora {
namespace {

struct Ticker : Tracked, IUpdatable {
    Ticker(std::string& order, char name) : order(order), name(name) {}
    void Update(float) override {
        order += name;
        if (then) then();
    }
    std::string& order;
    char name;
    std::function<void()> then;
};

TEST(Updater, TicksInOrderAndBearsChangesDuringTheWalk) {
    ExpectExceptions();
    TestWorld world;
    auto& updater = world.Create("Updater").Add<Updater>();
    std::string order;
    Ticker a(order, 'a'), b(order, 'b'), c(order, 'c'), d(order, 'd');
    auto frame = [&] {
        order.clear();
        world.Frame();
        return order;
    };

    for (Ticker* ticker : {&a, &b, &c, &a}) updater.StartUpdate(ticker);
    EXPECT_EQ(frame(), "abc");
    updater.StopUpdate(&d);
    a.then = [&] { updater.StopUpdate(&a), a.then = nullptr; };
    EXPECT_EQ(frame(), "ac") << "the one after it misses one frame";
    EXPECT_EQ(frame(), "bc");
    b.then = [&] { updater.StartUpdate(&d); };
    EXPECT_EQ(frame(), "bcd") << "a new one is ticked at once";

    b.then = [] { throw InvalidOperationError("no"); };
    LogCapture log;
    EXPECT_EQ(frame(), "b");
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
    b.then = nullptr;
    {
        Ticker gone(order, 'x');
        updater.StartUpdate(&gone);
    }
    EXPECT_EQ(frame(), "bcd") << "what is gone is never called";
}

class FrameServices : public GameTest {
protected:
    struct Witness : Tracked {
        void Call() { ++calls; }
        void Trigger(TimerId id, float time) { ++calls, timer = id, at = time; }
        int calls = 0;
        TimerId timer{};
        float at = 0;
    };
    static Routine Count(std::reference_wrapper<int> frames) {
        for (;; ++frames.get()) co_await NextFrame();
    }
    FrameServices() { Open("Initial"); }

    Witness witness;
};

TEST_F(FrameServices, LocalRoutinesEndWithTheNextSceneLoadGlobalOnesGoOn) {
    auto& routines = Get<ICoroutineRunner>();
    int local = 0, global = 0;
    RoutineHandle old = routines.StartLocalCoroutine(Count(local));
    RoutineHandle lasting = routines.StartGlobalCoroutine(Count(global));
    world.Frames(3);
    EXPECT_EQ(local, 3);
    world.scenes->Load("Loader", Scenes::Mode::Additive);
    world.Frames(3);
    EXPECT_FALSE(old.IsRunning());
    EXPECT_EQ(local, 4);
    EXPECT_EQ(global, 6);

    RoutineHandle next = routines.StartLocalCoroutine(Count(local));
    routines.StopLocalCoroutine(old);
    Open("Scenes/MainMenu");
    EXPECT_FALSE(next.IsRunning());
    EXPECT_TRUE(lasting.IsRunning());
    routines.StopGlobalCoroutine(lasting);
    EXPECT_FALSE(lasting.IsRunning());
}

TEST_F(FrameServices, ScaledWaitsStandStillWithTheGameRealOnesDont) {
    auto& routines = Get<ICoroutineRunner>();
    Witness scaled, real;
    bool isReady = false;
    Time::SetScale(0);
    routines.WaitTime(2, {&scaled, &Witness::Call});
    routines.WaitRealtime(2, {&real, &Witness::Call});
    Promise scaledPromise = PromiseUtils::WaitTime(2), realPromise = PromiseUtils::WaitRealTime(2);
    Promise played = PromiseUtils::WaitRealTimeWhenTimescaleNotZero(1);
    Promise ready = PromiseUtils::WaitUntil(&witness, [&] { return isReady; });
    EXPECT_TRUE(PromiseUtils::WaitRealTimeWhenTimescaleNotZero(0).IsResolved());

    world.Frames(21, 0.1f);
    EXPECT_EQ(scaled.calls, 0);
    EXPECT_EQ(real.calls, 1);
    EXPECT_TRUE(realPromise.IsResolved());
    EXPECT_FALSE(scaledPromise.IsDone() || played.IsDone() || ready.IsDone());

    Time::SetScale(0.5f);
    isReady = true;
    Open("Scenes/MainMenu");
    for (const float seconds : {60.0f, 0.1f}) world.Frame(seconds);
    EXPECT_FALSE(played.IsDone()) << "nobody has read on during a call";
    world.Frames(10, 0.1f);
    EXPECT_TRUE(played.IsResolved() && ready.IsResolved());
    EXPECT_EQ(scaled.calls, 0);
    world.Frames(30, 0.1f);
    EXPECT_EQ(scaled.calls, 1);
    EXPECT_TRUE(scaledPromise.IsResolved());
}

TEST_F(FrameServices, TimersTriggersAndDelayedCalls) {
    auto& time = Get<TimeManager>();
    EXPECT_THROW(time.StartTimer(TimerId::AwakeTimer), ArgumentError);
    EXPECT_THROW(time.GetTimer(TimerId::SceneInitialized), KeyNotFoundError);

    time.SetTriggerFor(1, TimerId::SceneInitialized, {&witness, &Witness::Trigger});
    EXPECT_THROW(time.SetTriggerAt(9, TimerId::SceneInitialized, {&witness, &Witness::Trigger}), ArgumentError);
    world.Frames(20, 0.1f);
    EXPECT_EQ(witness.calls, 0) << "its timer doesn't run";
    time.StartTimer(TimerId::SceneInitialized);
    world.Frame(0.1f);
    EXPECT_EQ(witness.calls, 1);
    EXPECT_EQ(witness.timer, TimerId::SceneInitialized);
    EXPECT_FLOAT_EQ(witness.at, time.GetTimer(TimerId::AwakeTimer));
    EXPECT_NEAR(time.GetTimer(TimerId::SceneInitialized), 0.1f, 1e-5f);

    time.SetAnonymFor(0.25f, {&witness, &Witness::Call});
    EXPECT_THROW(time.SetAnonymFor(5, {&witness, &Witness::Call}), ArgumentError);
    Allocations whileWaiting;
    time.OnFrame();
    EXPECT_EQ(whileWaiting.Count(), 0);
    world.Frames(2, 0.1f);
    EXPECT_EQ(witness.calls, 1);
    world.Frame(0.1f);
    EXPECT_EQ(witness.calls, 2);
    time.SetAnonymFor(0, {&witness, &Witness::Call});
    world.Frame(0.1f);
    EXPECT_EQ(witness.calls, 3);

    time.SetTriggerFor(0.3f, TimerId::SceneInitialized, {&witness, &Witness::Trigger});
    Open("Scenes/MainMenu");
    time.StartTimer(TimerId::SceneInitialized);  // an unloaded scene has stopped it
    world.Frames(10, 0.1f);
    EXPECT_EQ(witness.calls, 3) << "the trigger went with its timer";
}

TEST_F(FrameServices, TheServersClockRulesWhateverTheDeviceSays) {
    std::int64_t device = Time::UnixTicks() / TimeSpan::TicksPerSecond;
    EXPECT_EQ(ServerUtcTime::Seconds(), device);
    auto& time = Get<TimeManager>();
    time.OnServerTimeUpdated(device + 90);
    EXPECT_EQ(time.Seconds(), device + 90);
    EXPECT_EQ(ServerUtcTime::Now(), DateTime::FromUnixSeconds(double(device + 90)));
    world.Frame(10);
    EXPECT_EQ(ServerUtcTime::Seconds(), device + 100);

    InTimeZone zone(Berlin);
    // A winter's and a summer's day, and the hour that comes twice: one of them differs from the device's own season.
    for (std::int64_t server : {1767225600, 1782864000, 1792891800}) {
        time.OnServerTimeUpdated(server);
        EXPECT_EQ(ServerUtcTime::Seconds(), server);
    }
    time.OnServerTimeUpdated(std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(ServerUtcTime::Now().Year(), 9999);
    ServerUtcTime::SetClientTimeDeviation({});
}

TEST(PerformanceMetrics, TellsFrameRatesAndSpikes) {
    TestWorld world;
    auto& updater = world.Create("Updater").Add<Updater>();
    PerformanceMetrics metrics(updater);
    EXPECT_EQ(metrics.GetMedianFps(), 0);
    EXPECT_EQ(metrics.AverageFps(), 1);
    metrics.StartTracking();
    metrics.StartTracking();
    for (int i = 0; i < 59; ++i) metrics.Update(0.02f);
    metrics.Update(0.1f);  // a spike
    EXPECT_EQ(metrics.GetMedianFps(), 50);
    EXPECT_EQ(metrics.LowerQuartileFps(), 50);
    EXPECT_EQ(metrics.AverageFps(), 46);
    EXPECT_EQ(metrics.SpikesPerMinute(), 0) << "too early to tell";
    for (int i = 0; i < 470; ++i) metrics.Update(0.02f);
    EXPECT_NEAR(metrics.SpikesPerMinute(), 60 / (529 * 0.02f + 0.1f), 0.01f);

    metrics.Reset();
    world.Frames(10, 0);  // counts as the best
    EXPECT_EQ(metrics.GetMedianFps(), 60);
    metrics.Reset();
    metrics.Dispose();
    world.Frames(10);
    EXPECT_EQ(metrics.GetMedianFps(), 0);
}

}  // namespace
}  // namespace Corvane::Falvora
