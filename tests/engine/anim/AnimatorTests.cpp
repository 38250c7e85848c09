/*
 * Drives an Animator through models that are written as XML to a temporary folder, loaded through
 * Assets and instantiated in a TestWorld. The tests set parameters, fire triggers or play states,
 * step the world by frames and then look at the leg, the scale of the root or what the Witness
 * recorded. Time in a state passes with the frames, while activating, enabling and PlayFrom show
 * their effect without one.
 */
#include "engine/anim/Animator.h"

#include <gtest/gtest.h>

#include <fstream>

#include "tests/TemporaryFolder.h"
#include "tests/TestWorld.h"

namespace Kite {
namespace {

struct Witness : Component {
    // The layer texts reach these methods by name: a track feeds See with its value, a call runs
    // End or Hide.
    static void Describe(Type<Witness>& type) { type.Operations<&Witness::See, &Witness::End, &Witness::Hide>(); }
    void See(float value) { seen = value; }
    void End() { ++ended; }
    void Hide() { Object().SetActive(false); }
    // The tracks here give 0 to 1, so -1 means that See has not been called yet.
    float seen = -1;
    int ended = 0;
};

class AnimatorTest : public FolderTest {
protected:
    AnimatorTest() {
        KnownTypes::Add<Animator, Witness>();
        world.time.scale = 1;
    }

    /// An object with the given layers, a `Witness`, and a child "Leg" that stands at (1, 0, 0).
    Animator& Make(const std::string& layers, bool isActive = true) {
        // The stream is a temporary, so the file is flushed and closed at the end of this
        // statement, before Assets reads it.
        std::ofstream(folder / "model.xml") << "<Object name='Model'><Witness/><Animator>" << layers
                                            << "</Animator><Object name='Leg' position='1 0 0'/></Object>";
        assets = std::make_unique<Assets>(folder);
        auto model = assets->Load<Template>("model");
        // A model that does not load becomes an exception with the last logged line.
        // AMistakeNamesItsLine counts on this.
        if (!model) throw InvalidOperationError(log.Lines().back().text);
        Placement placement;
        // Hidden here and not after Instantiate, so that a test can set parameters before the
        // animator has ever been active.
        placement.beforeInjection = [&](SceneObject& copy) { copy.SetActive(isActive); };
        auto& animator = world.Instantiate<Animator>(*model, placement);
        leg = animator.Object().FindChild("Leg");
        witness = animator.Get<Witness>();
        return animator;
    }
    // The angle has no sign: it tells how far the leg has turned, not which way.
    float LegTurn() { return AngleDegrees(leg->LocalRotation(), NoRotation); }

    LogCapture log;
    TestWorld world;
    std::unique_ptr<Assets> assets;
    SceneObject* leg = nullptr;
    Witness* witness = nullptr;
};

// The first layer blends the leg into Down over 2 seconds. The second runs on no clock: WingState
// is the fraction of its track that is shown, so 0.25 stands for 0.5 of 2 seconds and a scale of
// 1.5.
constexpr const char* Gear = R"(
    <Layer>
        <State name="Up"/>
        <State name="Down" when="ChassisState=2" blend="2"><Track object="Leg" rotation="0 0 90" position="0 -1 0"/></State>
    </Layer>
    <Layer>
        <State name="Wings" follows="WingState"><Track scale="0: 1 1 1; 2: 3 1 1" ease="Linear"/></State>
    </Layer>)";

TEST_F(AnimatorTest, PartsMoveAsTheParametersSay) {
    Animator& animator = Make(Gear);
    EXPECT_EQ(leg->LocalPosition(), Vector3(1, 0, 0));
    animator.SetInteger("ChassisState", 2);
    // Ten frames of 0.1 are 1 of the 2 seconds of blending, hence half of the 90 degrees.
    world.Frames(10, 0.1f);
    EXPECT_NEAR(LegTurn(), 45, 0.1f);
    // 21 frames make 2.1 seconds, one frame more than the blend, so that rounding in the sum of
    // steps does not matter.
    world.Frames(11, 0.1f);
    EXPECT_NEAR(LegTurn(), 90, 0.1f);
    // The position of a track is added to where the leg was made: (1, 0, 0) and (0, -1, 0) give
    // (1, -1, 0).
    EXPECT_EQ(leg->LocalPosition(), Vector3(1, -1, 0));

    animator.SetFloat("WingState", 0.25f);
    world.Frame();
    EXPECT_FLOAT_EQ(animator.Object().LocalScale().x, 1.5f);

    // Up has no tracks, so the leg goes back to the rotation it was made with.
    animator.SetInteger("ChassisState", 1);
    world.Frames(21, 0.1f);
    EXPECT_NEAR(LegTurn(), 0, 0.1f);
}

TEST_F(AnimatorTest, WhatWasSetWhileHiddenShowsAtOnce) {
    Animator& animator = Make(Gear, false);
    animator.SetInteger("ChassisState", 2);
    animator.SetFloat("WingState", 1);
    EXPECT_EQ(animator.GetInteger("ChassisState"), 2);
    // No frame runs after this, yet the leg stands at its full 90 degrees: a state chosen while
    // hidden is not blended in.
    animator.Object().SetActive(true);
    EXPECT_NEAR(LegTurn(), 90, 0.1f);
    EXPECT_FLOAT_EQ(animator.Object().LocalScale().x, 3);

    animator.SetEnabled(false);
    EXPECT_EQ(LegTurn(), 0) << "without its animator a model is as it was made";
    // The parameters outlive the disabling, so the leg is down again at once.
    animator.SetEnabled(true);
    EXPECT_NEAR(LegTurn(), 90, 0.1f);
}

// Hit lasts 1 second and then gives way to Idle. See receives the seconds played so far, so
// witness->seen can be read as the clock of the state; the scale peaks at 2 after half a second.
constexpr const char* Sight = R"(
    <Layer>
        <State name="Idle"/>
        <State name="Hit" when="Hit">
            <Track scale="0: 1; 0.5: 2; 1: 1" ease="Linear"/>
            <Track operation="Witness.See" value="0: 0; 1: 1" ease="Linear"/>
            <Call at="1" operation="Witness.End"/>
        </State>
    </Layer>)";

TEST_F(AnimatorTest, ATriggerPlaysItsStateOnceToTheEnd) {
    Animator& animator = Make(Sight);
    animator.SetTrigger("Hit");
    world.Frames(5, 0.1f);
    EXPECT_EQ(animator.Object().LocalScale(), Vector3(2));
    EXPECT_NEAR(witness->seen, 0.5f, 1e-5f);
    EXPECT_EQ(witness->ended, 0);

    animator.SetTrigger("Hit");  // begins again
    // The restart puts this at 0.9 seconds, short of the call at 1. Without it the state would
    // have played 1.4 seconds and End would have run.
    world.Frames(9, 0.1f);
    EXPECT_EQ(witness->ended, 0);
    world.Frames(5, 0.1f);
    EXPECT_EQ(witness->ended, 1);
    EXPECT_TRUE(animator.IsIn("Idle"));
    EXPECT_FLOAT_EQ(animator.Object().LocalScale().x, 1);
}

TEST_F(AnimatorTest, AStateIsPlayedByNameAndCanBeCutShort) {
    Animator& animator = Make(Sight);
    animator.Play("Hit");
    world.Frames(3, 0.1f);
    animator.Play("Hit");  // goes on
    // 0.3 and 0.2 seconds add up to 0.5; a restart would show 0.2.
    world.Frames(2, 0.1f);
    EXPECT_NEAR(witness->seen, 0.5f, 1e-5f);
    // Jumping to the end runs the call there at once. The frames that follow lead to Idle and must
    // not run it a second time.
    animator.PlayFrom("Hit", 1);
    EXPECT_EQ(witness->ended, 1);
    world.Frames(2, 0.1f);
    EXPECT_TRUE(animator.IsIn("Idle"));
    EXPECT_EQ(witness->ended, 1);
    animator.Play("Hit");
    world.Frames(2, 0.1f);
    EXPECT_NEAR(witness->seen, 0.2f, 1e-5f);
}

TEST_F(AnimatorTest, TimeMayStandStillOrBeReal) {
    Animator& animator = Make(Sight);
    Time::SetScale(0);
    animator.Play("Hit");
    world.Frames(5, 0.1f);
    // It is 0 and no longer -1: with time standing still the track is still applied, at its first
    // key.
    EXPECT_EQ(witness->seen, 0);
    animator.inRealTime = true;
    animator.speed = 2;
    // Two frames of 0.1 at double speed make 0.4, although the scale of time is still 0.
    world.Frames(2, 0.1f);
    EXPECT_NEAR(witness->seen, 0.4f, 1e-5f);
}

TEST_F(AnimatorTest, ALoopGoesRoundAndMayHideItself) {
    Animator& animator = Make(
        "<Layer><State loops='true' length='0.5'><Track operation='Witness.See' value='0: 0; 0.5: 1' ease='Linear'/>"
        "<Call at='0.5' operation='Witness.End'/></State>"
        "<State name='Gone' when='Gone'><Call at='0.1' operation='Witness.Hide'/></State></Layer>");
    // 1.2 seconds pass the end of the 0.5 second loop twice, hence two calls. The 0.2 left over
    // are 0.4 of the way along the track.
    world.Frames(12, 0.1f);
    EXPECT_EQ(witness->ended, 2);
    EXPECT_NEAR(witness->seen, 0.4f, 1e-4f);
    // The call at 0.1 deactivates the very object whose animator is running it.
    animator.SetBool("Gone", true);
    world.Frames(3, 0.1f);
    EXPECT_FALSE(animator.Object().IsActive());
}

TEST_F(AnimatorTest, AnUnknownNameWarnsOnceAndDoesNothing) {
    Animator& animator = Make(Gear);
    EXPECT_TRUE(animator.HasParameter("WingState"));
    EXPECT_FALSE(animator.HasParameter("Slat"));
    // Two unknown names over three rounds give two warnings, not six. HasParameter above asks
    // without warning.
    for (int i = 0; i < 3; ++i) {
        animator.SetFloat("Slat", 1);
        animator.Play("Sideways");
    }
    EXPECT_EQ(log.Count(LogLevel::Warning), 2);
    EXPECT_TRUE(log.Has(LogLevel::Warning, "The animator of Model knows no Slat"));
    EXPECT_EQ(animator.GetFloat("Slat"), 0);
}

TEST_F(AnimatorTest, AMistakeNamesItsLine) {
    struct {
        const char *state, *message;
    } cases[] = {
        {"<State when='Speed>fast'/>", "compares with something that is no number"},
        {"<State><Track rotation='1: 0 0 0; 0.5: 0 0 90'/></State>", "The keys must stand in order of time"},
        {"<State><Track object='Wing' scale='1'/></State>", "There is no object \"Wing\""},
        {"<State><Call operation='Witness.Fly'/></State>", "Fly"},
    };
    for (auto& [state, message] : cases) {
        // Lines of an earlier case must not satisfy the checks of this one.
        log.Clear();
        EXPECT_THROW(Make(std::string("\n<Layer>") + state + "</Layer>"), InvalidOperationError);
        EXPECT_TRUE(log.Has(LogLevel::Error, "model.xml:2: ")) << log.Lines().back().text;
        EXPECT_TRUE(log.Has(LogLevel::Error, message)) << log.Lines().back().text;
    }
}

}  // namespace
}  // namespace Kite
