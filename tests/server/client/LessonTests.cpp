#include "core/settings/ControlSettings.h"
#include "data/tables/TablesManager.h"
#include "engine/physics/Physics.h"
#include "presentation/camera/PlayerCamera.h"
#include "tests/server/OfflineBattle.h"
#include "tutorial/lessons/ChaseTargetStep.h"
#include "tutorial/lessons/DirectionControlsStep.h"
#include "tutorial/lessons/FireMissileStep.h"
#include "tutorial/lessons/MissileIncomingStep.h"
#include "tutorial/steps/BattleSetupSteps.h"
#include "tutorial/steps/ControlSteps.h"
#include "ui/battle/controls/PushButton.h"

namespace Corvane::Falvora {
namespace {

class LessonTest : public OfflineBattleTest {
protected:
    static constexpr float Frame = 0.05f;

    void SetUp() override {
        OfflineBattleTest::SetUp();
        ASSERT_TRUE(Begin({.mode = VessikRoomType::WeaponTesting, .bots = 0}));
        run->game.world.scenes->Load("Loader");
        run->Frame();
        LaunchOfflineBattleStep launch(Room(), run->Get<BattleSettings>());
        launch.Setup("Tutorial");
        launch.ExecuteStep();
        ASSERT_TRUE(run->Frames([&] { return dynamic_cast<BattleUiStateManager*>(run->Panels()) != nullptr; }));
        Make<BlockAllSpawnsStep>().ExecuteStep();
        Make<OverridePlayerAircraftStep>().ExecuteStep();
        ASSERT_TRUE(run->Frames([&] { return Room().Started(); }));
        auto& spawn = Make<OverrideSpawnPointStep>();
        spawn.Setup(true);
        spawn.ExecuteStep();
        ASSERT_TRUE(TakeOff());
    }
    void TearDown() override {
        steps.clear();
        OfflineBattleTest::TearDown();
    }

    template <class Step>
    Step& Make() {
        std::shared_ptr<Step> step = run->game.world.scenes->Active().context->Create<Step>();
        steps.push_back(step);
        return *step;
    }
    template <class Step>
    void Teach() {
        result = Make<Step>().ExecuteStep();
    }

    /// Until the instructor has said that.
    bool Hears(const std::string& words) {
        return FlyUntil(
            [&] {
                UiStateManager& panels = *run->Panels();
                if (!panels.IsPanelOpenedNow(UiPanel::TutorialMessage)) return false;
                return std::ranges::any_of(
                    panels.GetPanel(UiPanel::TutorialMessage).Object().GetAllBelow<Text>(),
                    [&](Text* text) { return text->GetText().find(words) != std::string::npos; });
            },
            40, Frame);
    }
    bool IsAwaited() {
        return FlyUntil([] { return Time::Scale() < 0.01f; }, 20, Frame);
    }
    bool Ends() {
        return FlyUntil([&] { return result.IsResolved(); }, 40, Frame);
    }
    void Hold(Key key, float seconds = 0.2f) {
        run->game.input.KeyDown(key);
        Fly(seconds, Frame);
        run->game.input.KeyUp(key);
        Fly(Frame, Frame);
    }
    SceneObject& OnScreen(const char* name) { return *run->Panels()->Object().FindBelow(name); }
    Unit* Enemy() {
        for (auto& unit : Units().GetUnits())
            if (unit && unit->TeamId() != Player()->TeamId() && !unit->Data()->Status().IsDead) return unit.Get();
        return nullptr;
    }

    void ExpectAllGivenBack() {
        Fly(1, Frame);
        EXPECT_EQ(Time::Scale(), 1);
        EXPECT_FALSE(Player()->IsImmortal);
        EXPECT_FALSE(PlayerCamera::Instance->IsCinematicCamera);
        EXPECT_FALSE(run->Panels()->IsPanelOpenedNow(UiPanel::TutorialMessage));
        EXPECT_TRUE(run->Panels()->IsPanelOpenedNow(UiPanel::Targets));
        EXPECT_TRUE(Player()->Data()->Battle().RegistratedMissiles().empty());
        EXPECT_EQ(Enemy(), nullptr);
        for (const char* name : {"FireButton", "Flares", "ArrowUp", "ArrowDown"})
            EXPECT_TRUE(OnScreen(name).IsActive() && !OnScreen(name).Get<PushButton>()->IsLocked) << name;

        IInputController& controls = *Player()->Parts().InputController;
        EXPECT_EQ(controls.Roll(), 0);
        EXPECT_EQ(controls.Pitch(), 0);
        run->game.input.KeyDown(Key::W);
        Fly(0.3f, Frame);
        EXPECT_EQ(controls.Pitch(), 1);
        run->game.input.KeyUp(Key::W);
    }
    void Interrupt() {
        steps.back()->Dispose();
        ExpectAllGivenBack();
        EXPECT_FALSE(result.IsDone());
    }

    std::vector<std::shared_ptr<ITutorialStep>> steps;
    Promise result;
};

float Autoshooting() {
    return ControlSettings::GetSettingValue(ControlSettingType::Autoshooting);
}

TEST_F(LessonTest, AnInterruptedLessonGivesEverythingBack) {
    ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 0);
    ITutorialStep& usual = Make<SetupDefaultControlSettingsStep>();
    usual.ExecuteStep();
    Teach<DirectionControlsStep>();
    ASSERT_TRUE(IsAwaited());
    Hold(Key::D);
    EXPECT_LT(Time::Scale(), 1) << "the wrong way counted";
    Hold(Key::A);
    EXPECT_EQ(Time::Scale(), 1);
    usual.Dispose();  // as when he skips the lessons: the first step comes first
    Interrupt();      // while the lesson holds the stick
    EXPECT_EQ(Autoshooting(), 0);

    ControlSettings::SaveSettingValue(ControlSettingType::Autoshooting, 1);
    Teach<MissileIncomingStep>();
    ASSERT_TRUE(IsAwaited());
    EXPECT_EQ(Player()->Data()->Battle().RegistratedMissiles().size(), 1u);
    Time::SetScale(0);
    Hold(Key::C);
    EXPECT_EQ(Time::Scale(), 0) << "a key ended the pause";
    Interrupt();

    Teach<ChaseTargetStep>();
    ASSERT_TRUE(IsAwaited());
    EXPECT_NEAR(Player()->Data()->Status().CurrentHealthPercent(), 0.59f, 0.01f);
    EXPECT_EQ(Autoshooting(), 0);
    Interrupt();
    EXPECT_EQ(Autoshooting(), 1);

    Teach<FireMissileStep>();
    ASSERT_TRUE(IsAwaited());
    Fly(0.5f, Frame);
    Interrupt();  // while the camera is away
}

TEST_F(LessonTest, TheChaseClosesWhenTheEnemyDiesEarly) {
    Teach<ChaseTargetStep>();
    ASSERT_TRUE(Hears("press F"));
    Enemy()->Suicide(1);
    ASSERT_TRUE(Hears("Got him"));
    ASSERT_TRUE(Ends());
    ExpectAllGivenBack();
}

TEST_F(LessonTest, WhoHasNothingLeftToFireStillGetsThrough) {
    for (const auto& [weapon, status] : Player()->Data()->Status().WeaponStatus)
        status->AmmoInClip = status->AmmoInStorage = 0;
    Teach<ChaseTargetStep>();
    for (const auto& [words, key] :
         {std::pair{"press F", Key::F}, {"Shift", Key::LeftShift}, {"Ctrl", Key::LeftControl}}) {
        ASSERT_TRUE(Hears(words)) << words;
        Hold(key);
    }
    ASSERT_TRUE(Ends());

    Teach<FireMissileStep>();
    ASSERT_TRUE(Hears("hold S"));
    Hold(Key::S, 5);
    ASSERT_TRUE(Hears("press 1"));
    Hold(Key::Digit2);
    EXPECT_LT(Time::Scale(), 1) << "the wrong weapon counted";
    Hold(Key::Digit1);
    ASSERT_TRUE(Hears("press F"));
    Hold(Key::F);
    ASSERT_TRUE(Ends());
    EXPECT_EQ(Enemy(), nullptr);
}

TEST_F(LessonTest, TheTargetsOfTheMissileLessonStandOnTheRange) {
    Teach<FireMissileStep>();
    ASSERT_TRUE(FlyUntil([&] { return Units().GetUnits().size() == 1 + 3; }, 20, Frame));
    for (auto& unit : Units().GetUnits()) {
        if (!unit->AirDefenceData()) continue;
        const float foot = unit->Doll()->FindBelow("Mount")->Position().y;
        const RayHit ground = Physics::Raycast(unit->Object().Position() + 100.0f * Axis::Up, -Axis::Up, 200,
                                               Layers::MaskOf({"Default"}));
        EXPECT_NEAR(foot, ground.point.y, 0.5f) << "missiles end in the ground before what is sunk in it";
    }
}

TEST_F(LessonTest, ALessonEndsWithThePlayersDeath) {
    Teach<DirectionControlsStep>();
    ASSERT_TRUE(IsAwaited());
    Player()->Suicide(1);
    ASSERT_TRUE(Ends());
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(LessonTest, TimeRunsAgainWhenTheBattleIsLeftInALesson) {
    Teach<MissileIncomingStep>();
    ASSERT_TRUE(IsAwaited());
    run->game.world.scenes->Load("Loader");
    run->Frame();
    EXPECT_EQ(Time::Scale(), 1);
    steps.back()->Dispose();  // with nothing left to give back to
}

}  // namespace
}  // namespace Corvane::Falvora
