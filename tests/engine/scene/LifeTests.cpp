/*
 * Pins down when a component's callbacks come, from its creation to the end of the world, and what
 * copying and reparenting do to scene objects. Witness appends its object's name and a short mark
 * to a shared string, which the fixture clears before each test and the tests compare with the
 * expected order. Reading it through Story also empties it, so a check covers what happened since
 * the last one.
 */
#include <gtest/gtest.h>

#include "tests/TestWorld.h"

namespace Kite {
namespace {

std::string story;  // what was called, in order

struct Witness : Component {
    void Tell(const char* what) { story += Object().Name() + what; }
    void OnCreate() override { Tell("+ "); }
    void OnEnable() override { Tell("on "); }
    void OnStart() override { Tell("! "); }
    void OnStep() override { Tell("s "); }
    void OnFrame() override { Tell("f "); }
    void OnLateFrame() override { Tell("l "); }
    void OnDisable() override { Tell("off "); }
    void OnDestroy() override { Tell("- "); }
};

struct HidesItself : Component {
    // Runs inside Add, before OnEnable, which therefore waits for a later activation. The Witness
    // added afterwards finds an inactive object and waits too.
    void OnCreate() override { Object().SetActive(false); }
    void OnEnable() override { ++enabled; }
    void OnStart() override { ++started; }
    int enabled = 0, started = 0;
};

struct Throws : Component {
    void OnFrame() override {
        ++frames;
        throw InvalidOperationError("out of fuel");
    }
    int frames = 0;
};

class Life : public testing::Test {
protected:
    Life() { story.clear(); }
    std::string Story() { return std::exchange(story, ""); }
};

TEST_F(Life, CallbacksComeInTheOrderThatTheGameRestsOn) {
    TestWorld world;
    auto& a = world.Create("a");
    a.Add<Witness>();
    auto& b = world.Create("b", &a);
    b.Add<Witness>();
    EXPECT_EQ(Story(), "a+ aon b+ bon ");

    world.Frame(0.02f);
    // Both starts come before the first step, and each phase passes over a and b before the next
    // begins.
    EXPECT_EQ(Story(), "a! b! as bs af bf al bl ");
    world.Frame(0.05f);
    // A time of 0.05 holds two fixed steps where 0.02 held one, so both objects step twice before
    // their single frame call.
    EXPECT_EQ(Story(), "as bs as bs af bf al bl ");

    a.SetActive(false);
    EXPECT_EQ(Story(), "aoff boff ");
    world.Frame();
    EXPECT_EQ(Story(), "");
    a.SetActive(true);
    EXPECT_EQ(Story(), "aon bon ");

    Ref<SceneObject> handle = &b;
    a.Destroy();
    EXPECT_EQ(Story(), "") << "nothing is called inside Destroy";
    EXPECT_TRUE(b.IsDestroyed());
    EXPECT_EQ(handle->Parent(), &a) << "until the frame's end all can be read";
    world.Frame();
    // Destroy marks the child at once, but the callbacks wait for this frame, where a finishes
    // completely before b begins.
    EXPECT_EQ(Story(), "aoff a- boff b- ");
    EXPECT_FALSE(handle);
    EXPECT_TRUE(handle.IsDestroyed());
    EXPECT_THROW(handle->Name(), InvalidOperationError);
}

struct Screen : FramePart {
    void OnDraw() override { story += "drawn "; }
};

// Takes the Ref by value: the coroutine keeps its own copy across the wait, while a reference
// would point to a temporary that is gone by then.
Routine SwitchOn(Ref<SceneObject> object) {
    co_await NextFrame();
    object->SetActive(true);
}

struct Opens : Component {
    void OnFrame() override {
        content->SetActive(true);
        age += Time::Delta();
    }
    Ref<SceneObject> content;
    float age = 0;
};

TEST_F(Life, WhatIsSwitchedOnLateHasItsFirstFrameBeforeItIsDrawn) {
    TestWorld world;
    world.AddPart<Screen>();
    auto& panel = world.Create("panel");
    panel.SetActive(false);
    panel.Add<Witness>();
    auto& list = world.Create("list", &panel);
    list.SetActive(false);
    list.Add<Witness>();
    auto& opens = panel.Add<Opens>();
    opens.content = &list;

    world.StartRoutine(SwitchOn(&panel));
    world.Frame();
    // The routine switches panel on during the frame, and Opens then switches list on. Both still
    // get create, enable, start and frame before the late frames and the drawing. Time::Delta is 0
    // in this first call, so age stays 0.
    EXPECT_EQ(Story(), "panel+ panelon panel! panelf list+ liston list! listf panell listl drawn ");
    EXPECT_EQ(opens.age, 0);
    world.Frame(0.02f);
    EXPECT_EQ(Story(), "panels lists panelf listf panell listl drawn ");
    EXPECT_EQ(opens.age, 0.02f);
}

TEST_F(Life, WhatHidesItselfWhenCreatedWakesOnItsFirstRealActivation) {
    TestWorld world;
    auto& panel = world.Create("panel");
    auto& hides = panel.Add<HidesItself>();
    auto& witness = panel.Add<Witness>();
    EXPECT_EQ(Story(), "") << "the rest of the object waits, too";
    world.Frame();
    EXPECT_EQ(hides.enabled + hides.started, 0);

    panel.SetActive(true);
    // OnCreate does not run a second time, or it would hide the panel again.
    EXPECT_EQ(hides.enabled, 1);
    EXPECT_EQ(hides.started, 0);
    EXPECT_EQ(Story(), "panel+ panelon ");
    world.Frame();
    EXPECT_EQ(hides.started, 1);

    witness.SetEnabled(false);
    Story();
    world.Frame();
    EXPECT_EQ(Story(), "");
}

TEST_F(Life, AFailureEndsOneCallbackAlone) {
    ExpectExceptions();
    TestWorld world;
    LogCapture log;
    auto& object = world.Create("a");
    auto& throws = object.Add<Throws>();
    object.Add<Witness>();
    world.Frames(2);
    EXPECT_EQ(throws.frames, 2);
    // Throws was added before Witness, so "af al " shows that the failure stopped neither the next
    // component nor the late frame.
    EXPECT_NE(Story().find("af al "), std::string::npos);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Throws: InvalidOperationException: out of fuel"));
}

struct Points : Component {
    static void Describe(Type<Points>& type) { type.Fields<&Points::inside, &Points::outside, &Points::amount>(); }
    Ref<SceneObject> inside;
    Ref<Witness> outside;
    int amount = 0;
};

TEST_F(Life, ACopyPointsIntoItselfAndLeavesTheRest) {
    TestWorld world;
    auto& other = world.Create("other").Add<Witness>();
    auto& original = world.Create("card");
    auto& child = world.Create("child", &original);
    child.SetLocalPosition({1, 2, 3});
    auto& points = original.Add<Points>();
    points.inside = &child;
    points.outside = &other;
    points.amount = 7;

    std::string seenBeforeInjection;
    auto& copy =
        world.Instantiate<Points>(original, {.local = Pose{{5, 0, 0}}, .beforeInjection = [&](SceneObject& made) {
                                                 seenBeforeInjection = made.Get<Points>()->inside->Name();
                                             }});
    EXPECT_EQ(seenBeforeInjection, "child");
    // A Ref into the copied tree is turned to the copy's own child, while one to an object outside
    // still points there.
    EXPECT_EQ(copy.inside.Get(), &copy.Object().Child(0));
    EXPECT_EQ(copy.outside.Get(), &other);
    EXPECT_EQ(copy.amount, 7);
    // The copy stands at (5, 0, 0) and its child keeps the local position (1, 2, 3).
    EXPECT_EQ(copy.inside->Position(), Vector3(6, 2, 3));
}

TEST_F(Life, ReparentingKeepsThePlaceInTheWorld) {
    TestWorld world;
    auto& carrier = world.Create("carrier");
    carrier.SetPose({10, 0, 0}, FromEulerDegrees(0, 90, 0));
    carrier.SetLocalScale(Vector3(2.0f));
    auto& missile = world.Create("missile", &carrier);
    missile.SetLocalPosition({0, 0, 3});
    // Scale 2 makes (0, 0, 3) into (0, 0, 6), the quarter turn about y brings it to (6, 0, 0), and
    // the carrier's position adds 10.
    EXPECT_LT(glm::distance(missile.Position(), Vector3(16, 0, 0)), 1e-4f);

    Vector3 forward = missile.Forward();
    missile.SetParent(nullptr);
    EXPECT_LT(glm::distance(missile.Position(), Vector3(16, 0, 0)), 1e-4f);
    EXPECT_LT(glm::distance(missile.Forward(), forward), 1e-5f);
    carrier.Destroy();
    world.Frame();
    EXPECT_LT(glm::distance(missile.Position(), Vector3(16, 0, 0)), 1e-4f);

    LogCapture log;
    missile.SetPosition(Vector3(std::nanf("")));
    // Less-than is false for NaN, so this would fail had the position been accepted. The old one
    // stays and one error is logged.
    EXPECT_LT(glm::distance(missile.Position(), Vector3(16, 0, 0)), 1e-4f);
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
}

/// Asks for the active scene and leaves something behind when it goes.
struct LeavesATrace : Component {
    void OnDestroy() override {
        // The world is already ending here, yet a new object can be made and gets its own disable
        // and destroy callbacks. A parent that is being destroyed is refused.
        GetWorld().Create("trace").Add<Witness>();
        EXPECT_THROW(GetWorld().Create("below", &Object()), ArgumentError);
        story += "left ";
    }
};

TEST_F(Life, TheWorldsEndTellsEverybodyAndCanStillBeUsed) {
    {
        TestWorld world;
        world.Create("a").Add<LeavesATrace>();
    }
    EXPECT_EQ(Story(), "trace+ traceon left traceoff trace- ");
}

}  // namespace
}  // namespace Kite
