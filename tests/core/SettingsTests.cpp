#include "core/scene/Optimizer.h"
#include "core/scene/PostProcessOptimizer.h"
#include "core/settings/ControlSettings.h"
#include "core/settings/GraphicSettings.h"
#include "engine/graphics/ShaderGlobals.h"
#include "presentation/sound/SoundSettingType.h"
#include "tests/TestGame.h"

namespace Corvane::Falvora {
namespace {

class Settings : public GameTest {};

TEST_F(Settings, ControlsHaveDefaultsAndKeepWhatIsStored) {
    using enum ControlSettingType;
    const std::pair<ControlSettingType, float> defaults[] = {
        {ControlType, 0},  {Autoshooting, 1},     {FixedStick, 1},           {VisibleStick, 1}, {InverseAxisX, 0},
        {InverseAxisY, 0}, {Sensivity, 0.5f},     {FlipManeuver, 1},         {Throlette, 2},    {RightSideControl, 0},
        {GyroControl, 0},  {GyroSensivity, 0.5f}, {GyroCombineWithSticks, 1}};
    for (auto& [type, value] : defaults) EXPECT_EQ(ControlSettings::GetSettingValue(type), value) << EnumToText(type);
    ControlSettings::DefaultFlipManeuver = false;
    EXPECT_EQ(ControlSettings::GetSettingValue(FlipManeuver), 0);
    ControlSettings::DefaultFlipManeuver = true;

    ControlSettings::SaveSettingValue(Autoshooting, 0.7f);
    ControlSettings::SaveSettingValue(Sensivity, 0.7f);
    World::Need<Preferences>().SetString("last", "text");  // ends what is still being written
    Preferences later(folder);
    EXPECT_EQ(later.GetInt("ControlSettings_Autoshooting", 5), 0);
    EXPECT_EQ(later.GetFloat("ControlSettings_Sensivity"), 0.7f);

    LogCapture log;
    EXPECT_EQ(ControlSettings::GetDefaultValue(ControlSettingType(99)), 0);
    EXPECT_EQ(GraphicSettings::GetDefaultValue(GraphicSettingsType(98)), 0);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Cant find setting type! 99"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Cant find setting type! 98"));
}

TEST_F(Settings, GraphicsAreAppliedToTheEngine) {
    using enum GraphicSettingsType;
    EXPECT_EQ(GraphicSettings::GetSettingValue(ViewDistance), 80);
    for (int level : {2, 0, 1}) {
        GraphicSettings::SaveSettingValue(GraphicsLevel, level);
        GraphicSettings::ApplySetting(PostProcessing);
        EXPECT_EQ(Quality::Level(), level);
        EXPECT_EQ(ShaderGlobals::MaximumDetail(), 100 * (level + 1));
        GraphicSettings::SaveSettingValue(ViewDistance, 7);
        GraphicSettings::ApplySetting(ViewDistance);
        EXPECT_EQ(GraphicSettings::GetSettingValue(ViewDistance), (std::array{50, 80, 100}[std::size_t(level)]));
    }
    GraphicSettings::SaveSettingValue(VerticalSync, 0);
    EXPECT_EQ(world.application.verticalSyncCount, 1);
    GraphicSettings::ApplySetting(VerticalSync);
    EXPECT_EQ(world.application.verticalSyncCount, 0);
}

TEST_F(Settings, ObjectsShowOnlyWhereTheyAreWorthIt) {
    auto& onlyWith = world.Create("glow");
    onlyWith.Add<PostProcessOptimizer>();
    auto& onlyWithout = world.Create("painted glow");
    onlyWithout.Add<PostProcessOptimizer>().whenEnabled = false;
    world.Frame();
    EXPECT_TRUE(onlyWith.IsActive() && !onlyWithout.IsActive());

    GraphicSettings::SaveSettingValue(GraphicSettingsType::PostProcessing, 0);
    GraphicSettings::ApplySetting(GraphicSettingsType::PostProcessing);
    EXPECT_TRUE(!onlyWith.IsActive() && onlyWithout.IsActive());
    onlyWith.Destroy();
    world.Frame();
    GraphicSettings::ApplySetting(GraphicSettingsType::PostProcessing);
}

TEST_F(Settings, TheRootMakesTheStoredSoundAndPictureHold) {
    preferences.SetFloat("SoundSettings_Music", 0.5f);
    preferences.SetFloat("SoundSettings_Voice", 0.005f);
    preferences.SetInt("GraphicSettings_GraphicsLevel", 2);
    preferences.SetInt("GraphicSettings_VerticalSync", 0);
    Open("Initial");
    world.Frame();
    EXPECT_FLOAT_EQ(*sound.mixer.Parameter("Music"), -30);
    EXPECT_FLOAT_EQ(*sound.mixer.Parameter("UI"), -12);
    EXPECT_FLOAT_EQ(*sound.mixer.Parameter("Voice"), -80);
    EXPECT_EQ(Quality::Level(), 2);
    EXPECT_EQ(world.application.verticalSyncCount, 0);
    EXPECT_EQ(world.application.targetFrameRate, 60);
    EXPECT_TRUE(world.application.runsInBackground && world.application.keepsScreenOn);
}

}  // namespace
}  // namespace Corvane::Falvora
