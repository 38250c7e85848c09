#include "core/settings/GraphicSettings.h"
#include "core/settings/LanguageSettings.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "tests/server/MenuPanelsTest.h"
#include "ui/framework/widgets/SwitchToggle.h"

namespace Corvane::Falvora {

namespace {

class SettingsTest : public MenuPanelsTest {
protected:
    void SetUp() override { Enter(); }
    void Choose(std::string_view toggle) {
        On<Toggle>(toggle).SetOn(true);
        run->Frame();
    }
    static int Level() { return GraphicSettings::GetSettingValue(GraphicSettingsType::GraphicsLevel); }
};

TEST_F(SettingsTest, TheControlsShowWhatCountsForTheWayOfSteering) {
    run->game.input.SetSensors(true, true);
    GoTo(UiPanel::Settings);
    EXPECT_FALSE(Seen("GyroSensivity"));
    Choose("ByTilt");
    EXPECT_EQ(run->game.preferences.GetInt("ControlSettings_GyroControl"), 1);
    run->Frame();
    EXPECT_TRUE(Seen("FixedStick"));
    On<SwitchToggle>("Combine").SetOn(false);
    run->Frame();
    EXPECT_FALSE(Seen("FixedStick"));

    for (auto [value, text] : {std::pair{0.125f, "12%"}, {0.375f, "38%"}}) {
        On<Slider>("GyroSensivity").SetValue(value);
        EXPECT_EQ(Read("GyroSensivity/Value"), text);
        EXPECT_EQ(run->game.preferences.GetFloat("ControlSettings_GyroSensivity"), value);
    }
}

TEST_F(SettingsTest, ASliderThatIsPulledToTheScreensEdgeMovesNothingElse) {
    GoTo(UiPanel::Settings);
    const Vector2 start = On<Slider>("Sensivity").Get<Rect>()->ScreenCenter();
    run->game.input.FingerDown(1, start);
    run->Frame();
    for (float x = start.x; x < 1280; x += 40) {
        run->game.input.FingerMove(1, {x, start.y});
        run->Frame();
    }
    run->game.input.FingerUp(1, {1279, start.y});
    run->Frame();
    run->Frame();
    EXPECT_EQ(run->game.preferences.GetFloat("ControlSettings_Sensivity"), 1);
    EXPECT_FALSE(On<SwitchToggle>("InverseX").IsOn());
}

TEST_F(SettingsTest, LeavingWhileTheQualityChangesLeavesNoPopupBehind) {
    GoTo(UiPanel::Settings);
    Choose("GeneralTab");
    Choose("High");
    EXPECT_TRUE(Panels().IsPanelOpenedNow(UiPanel::PopupLoading));
    GoTo(UiPanel::MainMenu);
    run->Wait(1);
    EXPECT_FALSE(Panels().IsPanelOpenedNow(UiPanel::PopupLoading));
    EXPECT_EQ(Level(), 0);

    GoTo(UiPanel::Settings);
    EXPECT_TRUE(On<Toggle>("Low").IsOn());
    Choose("Medium");
    Choose("High");
    run->Wait(1.5f);
    EXPECT_EQ(Level(), 1) << "only the first choice within the second counts";
    EXPECT_TRUE(On<Toggle>("Medium").IsOn());
}

TEST_F(SettingsTest, TheSystemsLanguageCountsUntilThePlayerChoosesOne) {
    LanguageSettings::Restore({"tlh", "ru", "ar"});
    EXPECT_EQ(run->game.texts.CurrentCode(), "ru");
    EXPECT_FALSE(LanguageSettings::Choose("Klingon"));
    EXPECT_TRUE(LanguageSettings::Choose("English"));
    LanguageSettings::Restore({"ru"});
    EXPECT_EQ(run->game.texts.CurrentCode(), "en");
}

}  // namespace

}  // namespace Corvane::Falvora
