#include <fstream>
#include <set>

#include "data/items/Cosmetic.h"
#include "data/tables/TablesManager.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Control.h"
#include "engine/ui/Rect.h"
#include "flight/PhysicalAircraft.h"
#include "presentation/camera/PlayerCamera.h"
#include "tests/server/OfflineBattle.h"
#include "tutorial/TutorialService.h"
#include "tutorial/battle/TutorialControlMethodPanel.h"
#include "tutorial/battle/TutorialControlTypePanel.h"
#include "tutorial/battle/UITutorial.h"
#include "tutorial/map/TutorialArrowSystem.h"
#include "tutorial/map/TutorialHelper.h"
#include "tutorial/steps/BattleSetupSteps.h"
#include "tutorial/steps/BattleUiSteps.h"
#include "tutorial/steps/BriefingSteps.h"
#include "tutorial/steps/ControlSteps.h"
#include "ui/battle/controls/InputHandler.h"

namespace Corvane::Falvora {
namespace {

/// The player flies alone over the tutorial's map; the test takes the place of the script.
class FirstBattleTest : public OfflineBattleTest, public Tracked {
protected:
    void SetUp() override {
        Start();
        std::filesystem::create_directory(folder / "device");
        run = std::make_unique<Server::GameRun>(folder / "device", folder, Address().gateway);
        ASSERT_TRUE(run->ComesTo(UiPanel::MainMenu));
        run->Get<TutorialService>().OnTriggerReceived.Subscribe(this, &FirstBattleTest::OnTrigger);
        Do<LaunchOfflineBattleStep>("Tutorial");
        ASSERT_TRUE(run->Frames([&] { return Player(); }));
        Fly(1);
    }
    void TearDown() override {
        for (auto& step : steps) step->Dispose();
        OfflineBattleTest::TearDown();
    }

    void OnTrigger(const TutorialTrigger& trigger) {
        if (trigger.IsValidFor(TutorialTriggerType::BattleContextReady, "")) {
            isReady = true;
            Do<OverridePlayerAircraftStep>();
            Do<BlockAllSpawnsStep>();
        } else if (trigger.IsValidFor(TutorialTriggerType::BattleStarted, "")) {
            Do<OverrideSpawnPointStep>(true);
            Do<SkipStartBattleStep>();
        }
        timesNear += trigger.IsValidFor(TutorialTriggerType::NearAmmoRefill, "");
        timesRefilled += trigger.IsValidFor(TutorialTriggerType::TriggeredAmmoRefill, "");
    }

    template <class Step, class... Settings>
    Promise Do(Settings... settings) {
        auto step = run->Get<TutorialDependencyResolver>().CreateStep<Step>();
        if constexpr (sizeof...(settings) > 0) step->Setup(settings...);
        steps.push_back(step);
        return step->ExecuteStep();
    }

    Unit* Player() { return isReady ? OfflineBattleTest::Player() : nullptr; }
    Vector3 Place() { return Player()->Object().Position(); }
    void PutPlayer(Vector3 position, Vector3 way) {
        Player()->Doll()->Get<PhysicalAircraft>()->SetForcedPosition(position, way, 180);
    }
    SceneObject& Find(const char* name) { return *run->Panels()->Object().FindBelow(name); }

    std::vector<std::shared_ptr<ITutorialStep>> steps;
    bool isReady = false;
    int timesNear = 0, timesRefilled = 0;
};

TEST_F(FirstBattleTest, WhoeverStraysIsPutBackAndComesToTheSupplies) {
    EXPECT_EQ(Units().GetUnits().size(), 1u);
    EXPECT_LT(Distance(Place(), TutorialHelper::SpawnPoint().Position()), 400);
    Do<SetupTutorialArrowsStep>(true);
    Fly(0.2f);

    const std::pair<Vector3, Vector3> escapes[] = {
        {{0, 600, -5400}, -Axis::Forward}, {{-1600, 600, 1400}, Axis::Forward}, {{-1600, 600, -2000}, -Axis::Right},
        {{1800, 600, -2000}, Axis::Right}, {{0, 1450, -2000}, {0, 0.8f, 0.6f}}, {{0, 170, -2000}, {0, -0.8f, 0.6f}}};
    for (auto& [from, way] : escapes) {
        PutPlayer(from, way);
        EXPECT_TRUE(FlyUntil([&] { return Distance(Place(), from) > 350; }, 1.2f)) << from.x << " " << from.z;
        EXPECT_NEAR(Place().y, 550, 5);
    }
    EXPECT_EQ(timesNear, 0);

    Fly(0.5f);
    auto& arrows = TutorialHelper::SpawnPoint().Parent()->GetBelow<TutorialArrowSystem>()->Arrows();
    EXPECT_FALSE(arrows.front()->Object().IsActive()) << "it lies behind him";
    EXPECT_TRUE(arrows.back()->Object().IsActive());
    EXPECT_TRUE(FlyUntil([&] { return timesRefilled > 0; }, 15, 0.1f));
    EXPECT_EQ(timesNear, 1);
    Do<SetupTutorialArrowsStep>(true);
    Fly(0.1f);
    EXPECT_EQ(timesNear, 2) << "the script listens only once it has shown the arrows";
    EXPECT_EQ(Player()->Data()->Status().CurrentHealth(), Player()->Data()->Status().MaxHealth());
}

TEST_F(FirstBattleTest, TheSkipQuestionHoldsAShowAndLeavesNothingFrozen) {
    Do<OverrideMenuStep>(true);
    const Promise shown = Do<ShowAmmoRefillStep>();
    run->Wait(1);
    const int left = Room().RemainingSeconds();
    for (int i = 0; i < 2; ++i) {
        run->PressBack();
        run->Wait(5);
        EXPECT_EQ(Time::Scale(), 0);
        EXPECT_FALSE(shown.IsDone());
        run->PressBack();
        run->Wait(0.5f);
        EXPECT_FLOAT_EQ(Time::Scale(), 0.001f);
    }
    EXPECT_NEAR(Room().RemainingSeconds(), left, 1) << "whoever thinks it over for long has no battle left";
    run->Wait(3.5f);
    EXPECT_TRUE(shown.IsResolved());
    EXPECT_EQ(Time::Scale(), 1);

    EXPECT_TRUE(FlyUntil([done = Do<ShowEnemyMothershipStep>()] { return done.IsResolved(); }, 0.1f))
        << "there is none";

    const Promise broken = Do<ShowAmmoRefillStep>();
    run->Wait(1);
    ASSERT_TRUE(PlayerCamera::Instance->IsCinematicCamera);
    steps.back()->Dispose();
    EXPECT_FALSE(PlayerCamera::Instance->IsCinematicCamera);
    EXPECT_EQ(Time::Scale(), 1);
    run->Wait(5);
    EXPECT_FALSE(broken.IsDone());
    EXPECT_FALSE(run->Panels()->IsPanelOpenedNow(UiPanel::TutorialMessage));
}

TEST_F(FirstBattleTest, HisChoicesAreKeptAndTheOverlayFollowsThem) {
    using enum ControlSettingType;
    const Promise type = Do<SelectControlTypeStep>();
    run->Panels()->GetPanel<TutorialControlTypePanel>(UiPanel::TutorialControlType)->SelectProfessional();
    EXPECT_TRUE(type.IsResolved());
    EXPECT_EQ(ControlSettings::GetSettingValue(ControlType), 1);

    run->Panels()->ShowAdditionalPanel(UiPanel::TutorialUi, false);
    auto& overlay = *run->Panels()->GetPanel<UITutorial>(UiPanel::TutorialUi);
    overlay.ShowTurnLeftAnimation();
    EXPECT_TRUE(Find("LeftSwipe").IsActive());
    EXPECT_LT(Distance(Find("LeftSwipe").Position(), InputHandler::Instance->Background()->Position()), 1);

    constexpr Vector2 LongScreen{2400, 1080};
    run->game.input.Resize(LongScreen);
    const Camera& camera = *PlayerCamera::Instance->PlaneCamera();
    const Vector3 place = camera.Object().PointToWorld({600, 100, 1000});
    overlay.SetHighlightActive(true, place);
    Fly(0.1f);
    EXPECT_LT(
        Distance(Rect::Of(Find("PlaceFrame")).ScreenCenter(), Vector2(camera.WorldToViewport(place)) * LongScreen), 1);
    overlay.SetHighlightActive(false, place);

    run->game.input.SetSensors(true, false);
    const Promise method = Do<SelectControlMethodStep>();
    auto& panel = *run->Panels()->GetPanel<TutorialControlMethodPanel>(UiPanel::TutorialControlMethod);
    panel.SelectState(1);
    panel.OnSelectControlMethod();
    EXPECT_TRUE(Find("Calibration").IsActive());
    const auto tapFly = [&] {
        run->game.input.FingerDown(1, Rect::Of(Find("ConfirmTilt")).ScreenCenter());
        run->Frame();
        run->game.input.FingerUp(1, Rect::Of(Find("ConfirmTilt")).ScreenCenter());
        run->Frame();
    };
    run->Frame();
    tapFly();
    EXPECT_FALSE(method.IsDone()) << "he can't have read yet how to hold the device";
    run->Wait(0.5f);
    tapFly();
    EXPECT_TRUE(method.IsResolved());
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(run->Panels()->IsPanelOpenedNow(UiPanel::StickControl));
    overlay.ShowFlyUpAnimation();
    EXPECT_TRUE(Find("UpTilt").IsActive());
    EXPECT_FALSE(Find("LeftSwipe").IsActive());

    Do<SetupDefaultControlSettingsStep>();
    EXPECT_EQ(ControlSettings::GetSettingValue(ControlType), 0);
    EXPECT_EQ(ControlSettings::GetSettingValue(GyroControl), 0);
    steps.back()->Dispose();
    EXPECT_EQ(ControlSettings::GetSettingValue(ControlType), 1);

    for (const char* words : {"One", "Two", "Three"}) overlay.ShowDialog(words, DialogBoxType::Right, {});
    const auto boxes = overlay.Object().GetAllBelow<DialogBox>();
    ASSERT_EQ(boxes.size(), 2u);
    EXPECT_EQ(boxes[0]->CountOfCreate(), 1);
    EXPECT_LT(Distance(boxes[0]->Object().Position(), Find("LeftBox").Position()), 1);
    EXPECT_GT(boxes[0]->Object().Position().y, boxes[1]->Object().Position().y);

    Time::SetScale(0);
    int arrivals = 0;
    const Vector3 goal = boxes[0]->Object().Position() + Vector3(200, 0, 0);
    overlay.SmoothlyMoveBoxes(*boxes[0], goal, {this, [&] { ++arrivals; }});
    run->Wait(0.2f);
    EXPECT_EQ(arrivals, 0);
    run->Wait(1.2f);
    EXPECT_EQ(arrivals, 1);
    EXPECT_LT(Distance(boxes[0]->Object().Position(), goal), 0.1f);
    overlay.ClearDialog();
    EXPECT_TRUE(overlay.Object().GetAllBelow<DialogBox>().empty());

    for (const bool isShown : {true, false}) {
        overlay.ShowMarkersTutorial(isShown);
        overlay.ShowAutopilot(!isShown);
        EXPECT_EQ(Find("MarkersNote").IsActive(), isShown);
        EXPECT_EQ(Find("AutopilotNote").IsActive(), !isShown);
    }
}

/// Those of the script run in TutorialRunTest.
TEST_F(FirstBattleTest, EveryTypeOfStepThatTheScriptDoesNotUseRuns) {
    std::ofstream(folder / "Others.xml") << R"(<TutorialData><Sequence>
        <Step type="Empty"/>
        <Step type="ShowSelectControlType"/></Sequence></TutorialData>)";
    Assets own(folder);
    const auto others = own.Load<TutorialData>("Others");
    TutorialFactory factory(run->Get<TutorialDependencyResolver>());
    const auto sequence = factory.CreateTutorialSequence(*others->GetSequences()[0], run->Get<AnalyticsService>());
    const Promise done = sequence->ExecuteSequence();
    EXPECT_FALSE(done.IsDone());
    Find("Arcade").Get<Button>()->Click();
    EXPECT_TRUE(done.IsResolved());
    sequence->Dispose();

    auto sequences = run->Get<TutorialConfig>().GetTutorialSequences();
    sequences.push_back(&sequence->Data());
    std::set<TutorialStepType> types;
    for (const TutorialSequenceData* data : sequences)
        for (const TutorialStepData* step : data->Steps()) types.insert(step->StepType());
    for (int type = 0; type <= int(TutorialStepType::ShowRateUsStep); ++type)
        EXPECT_EQ(types.contains(TutorialStepType(type)), type != 28) << type;  // which is no type

    // Nor does the script ask for a skin by chance.
    auto step = run->Get<TutorialDependencyResolver>().CreateStep<OverridePlayerAircraftStep>();
    step->ExecuteStep();
    std::set<int> skins;
    for (int i = 0; i < 400; ++i) {
        step->SetRandomTutorialSkin();
        for (const auto& [slot, skin] : step->GeneratedAircraft()->Cosmetics)
            if (skin) skins.insert(skin->Key());
    }
    EXPECT_EQ(skins, (std::set{18, 61, 62, 63, 64, 65, 66, 67, 68, 69, 70, 72, 73, 74}));
}

}  // namespace
}  // namespace Corvane::Falvora
