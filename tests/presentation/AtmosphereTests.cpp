#include "core/scene/GameLayers.h"
#include "core/scene/PostProcessController.h"
#include "core/settings/GraphicSettings.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/ShaderGlobals.h"
#include "engine/physics/Collider.h"
#include "presentation/imaging/FilmicToneCurve.h"
#include "presentation/imaging/ImageProcessingManager.h"
#include "presentation/imaging/ImageProcessingTrigger.h"
#include "presentation/weather/CloudsGenerator.h"
#include "presentation/weather/GradientFogControl.h"
#include "presentation/weather/OptimizationLayers.h"
#include "tests/TestGame.h"

namespace Corvane::Falvora {
namespace {

using namespace ImageProcessing;
using ShaderGlobals::HasKeyword;

class AtmosphereTest : public GameTest {
protected:
    ~AtmosphereTest() override { ShaderGlobals::Reset(); }

    static std::shared_ptr<Texture3D> TableOf(float red) {
        auto table = std::make_shared<Texture3D>();
        std::ranges::fill(table->Pixels(), Color{red, 0, 0, 1});
        return table;
    }
    ImageProcessingManager& AddManager() {
        auto& manager = world.Create("Air").Add<ImageProcessingManager>();
        manager.tonemapListMenu = TonemapListMenu::Lut3D;
        manager.Lut3DTexture = TableOf(0);
        return manager;
    }
    ImageProcessingTrigger& AddZone(ImageProcessingTriggerType type) {
        Quality::SetLevel(2);
        AddManager();
        auto& zone = world.Create("Zone").Add<ImageProcessingTrigger>();
        zone._triggerType = type;
        zone.Lut3DTexture = TableOf(1);
        world.Frame();
        return zone;
    }
    Collider& Visitor(int layer) {
        SceneObject& object = world.Create("Visitor");
        object.SetLayer(layer);
        return object.Add<SphereCollider>();
    }
    /// How much of the zone's table is shown after so many seconds.
    float MixAfter(float seconds) {
        world.Frames(int(seconds / 0.02f));
        const std::vector<Color>& shown = ShaderGlobals::GetTexture3D("_lut3D")->Pixels();
        EXPECT_NEAR(shown.front().r, shown.back().r, 0.05f);
        return shown.back().r;
    }
};

TEST_F(AtmosphereTest, TheLowestQualityHasPlainFogAndNoTableAndNothingOutlivesTheScene) {
    auto& manager = AddManager();
    manager.fogEnable = manager.InscatteringEnable = true;
    manager.FogMainColorSimple = {0, 1, 0, 1};
    manager.SkyboxHeightCorrect = 10000;
    manager.FogGlobalBorderRadius = 0;
    for (int level : {0, 1, 2}) {
        Quality::SetLevel(level);
        manager.ApllyImageProcessing();
        const bool isFull = level > 0;
        EXPECT_EQ(ShaderGlobals::MaximumDetail(), 100 * (level + 1));
        EXPECT_EQ(HasKeyword("USE_FOG_SIMPLE"), !isFull);
        for (const char* keyword : {"USE_FOG", "FOG_INSCATTERING", "TONEMAP_LUT3D"})
            EXPECT_EQ(HasKeyword(keyword), isFull) << keyword;
        EXPECT_NEAR(ShaderGlobals::GetColor("_FogMainColor").r, isFull, 1e-4f);
        EXPECT_NEAR(ShaderGlobals::GetVector("_FogMainParms").y, isFull, 1e-4f);
        EXPECT_FLOAT_EQ(ShaderGlobals::GetVector("_FogMainParms").w, 1e6f);
    }
    manager.Object().Destroy();
    world.Frame();
    EXPECT_FALSE(HasKeyword("USE_FOG") || HasKeyword("FOG_INSCATTERING") || HasKeyword("TONEMAP_LUT3D"));
    EXPECT_FALSE(ImageProcessingManager::Instance);
}

TEST_F(AtmosphereTest, AZoneBlendsForThePlayerAloneAndTurnsBackFromWhereItIs) {
    auto& zone = AddZone(ImageProcessingTriggerType::BlendOnEnter);
    zone.OnTriggerEnter(Visitor(GameLayers::Enemy));
    EXPECT_EQ(MixAfter(0.5f), 0);

    Collider& player = Visitor(GameLayers::LocalPlayer);
    zone.OnTriggerEnter(player);
    EXPECT_NEAR(MixAfter(0.5f), 0.25f, 0.05f);
    zone.OnTriggerExit(player);
    EXPECT_NEAR(MixAfter(0.26f), 0.125f, 0.05f);
    EXPECT_EQ(MixAfter(0.4f), 0);

    zone.OnTriggerEnter(player);
    MixAfter(0.2f);
    zone.OnTriggerEnter(player);  // its wings follow
    EXPECT_NEAR(MixAfter(0.8f), 0.5f, 0.06f);
    EXPECT_EQ(MixAfter(1.2f), 1);
    player.Object().Destroy();
    EXPECT_EQ(MixAfter(2.3f), 0);
}

TEST_F(AtmosphereTest, AZoneThatBlendsOnExitSkipsTheFirstEntry) {
    auto& zone = AddZone(ImageProcessingTriggerType::BlendOnExit);
    Collider& player = Visitor(GameLayers::LocalPlayer);
    zone.OnTriggerEnter(player);
    EXPECT_EQ(MixAfter(0.5f), 0);
    zone.OnTriggerExit(player);
    EXPECT_EQ(MixAfter(2.2f), 1);
    zone.OnTriggerEnter(player);
    EXPECT_EQ(MixAfter(2.2f), 0);
}

TEST_F(AtmosphereTest, AZoneWithoutTablesSaysSo) {
    LogCapture told;
    auto& alone = world.Create("Alone").Add<ImageProcessingTrigger>();
    world.Create("Empty").Add<ImageProcessingTrigger>().Lut3DTextureSource = TableOf(0);
    world.Frame();
    EXPECT_FALSE(alone.IsEnabled());
    EXPECT_TRUE(told.Has(LogLevel::Error, "Can't Find Main ImageProcessing LUT"));
    EXPECT_TRUE(told.Has(LogLevel::Error, "Add LUT Texture to Trigger Empty"));
}

TEST(FilmicToneCurve, RisesFromBlackToWhiteWithoutAJumpAndCanBeUndone) {
    const CurveParamsDirect plain = FilmicToneCurve::CalcDirectParamsFromUser({});
    EXPECT_NEAR(plain.m_y0, 0.109f, 0.001f);
    EXPECT_NEAR(plain.m_x1, 0.370f, 0.001f);
    EXPECT_FLOAT_EQ(plain.m_W, 1);

    const FullCurve curve = FilmicToneCurve::CreateCurve(FilmicToneCurve::CalcDirectParamsFromUser(
        {.m_toeStrength = 0.5f, .m_shoulderStrength = 2, .m_shoulderAngle = 0.3f}));
    EXPECT_EQ(curve.Eval(0), 0);
    EXPECT_NEAR(curve.Eval(curve.m_W), 1, 1e-4f);
    for (float joint : {curve.m_x0 * curve.m_W, curve.m_x1 * curve.m_W})
        EXPECT_NEAR(curve.Eval(joint - 1e-4f), curve.Eval(joint + 1e-4f), 1e-3f);
    for (float x : {0.05f, 0.25f, 1.5f}) EXPECT_NEAR(curve.EvalInv(curve.Eval(x)), x, 1e-3f);
}

TEST_F(AtmosphereTest, AGradientLeavesTheDistanceFogOffAndGoesWithItsObject) {
    Graphics::Of(world).surroundings.fogMode = FogMode::Off;
    auto& fog = world.Create("Fog").Add<GradientFogControl>();
    fog.useGradientFog = UseGradientFog::ZY;
    world.Frame();
    EXPECT_TRUE(HasKeyword("GRADIENT_FOG_ZY") && !HasKeyword("GRADIENT_FOG_XY"));
    EXPECT_EQ(Graphics::Of(world).surroundings.fogMode, FogMode::Off);
    fog.Object().Destroy();
    world.Frame();
    EXPECT_FALSE(HasKeyword("GRADIENT_FOG_ZY"));
}

TEST_F(AtmosphereTest, CloudsStandWhereTheirMapIsGreenAndDrift) {
    auto& clouds = world.Create("Clouds").Add<CloudsGenerator>();
    clouds.Prefabs = {GameAssets().Load<Template>("weather/Scud")};
    clouds.HeightMap = std::make_shared<Texture>(2, 1, std::vector<std::uint8_t>{0, 192, 51, 255, 0, 191, 255, 255});
    clouds.Density = 5;
    world.Frame();
    ASSERT_GT(clouds.Object().ChildCount(), 20);
    for (const auto& cloud : clouds.Object().Children()) {
        EXPECT_LT(cloud->Position().x, 50);
        EXPECT_EQ(cloud->Position().y, 150);
        EXPECT_FLOAT_EQ(cloud->LocalScale().z, 40);
    }
    const float before = clouds.Object().Child(0).Position().z;
    world.Frame(0.1f);
    EXPECT_NEAR(clouds.Object().Child(0).Position().z, before - 10, 0.01f);

    auto& camera = world.Create("Camera").Add<Camera>();
    for (float height : {150, 1000}) {  // from the side they would be lines
        camera.Object().SetPosition({0, height, 0});
        world.Frame();
        const auto& veil = *clouds.Object().Child(0).Get<MeshRenderer>();
        EXPECT_EQ(veil.properties.GetColor("_Color").a, height == 150 ? 0 : 1);
    }
}

TEST_F(AtmosphereTest, TheViewDistanceScalesTheListedLayers) {
    LogCapture told;
    GraphicSettings::SaveSettingValue(GraphicSettingsType::ViewDistance, 50);
    auto& camera = world.Create("Camera").Add<Camera>();
    world.Create("Layers").Add<OptimizationLayers>().Layers = {{"Nowhere", 1}, {"Hide_1", 2000}};
    world.Frame();
    EXPECT_EQ(camera.cullDistances[GameLayers::Hide_1], 1000);
    EXPECT_EQ(camera.cullDistances[GameLayers::Hide_2], std::numeric_limits<float>::max());
    EXPECT_TRUE(told.Has(LogLevel::Warning, "[OptimizationLayers] Layer name: Nowhere is not found. Index: -1"));
}

TEST_F(AtmosphereTest, PostProcessingNeedsTheHighLevelAndItsSwitch) {
    SceneObject& camera = world.Create("Camera");
    auto& post = camera.Add<PostProcess>();
    camera.Add<PostProcessController>().OnValidate();
    for (auto [level, isWanted] : {std::pair{1, 1}, {2, 1}, {2, 0}}) {
        GraphicSettings::SaveSettingValue(GraphicSettingsType::GraphicsLevel, level);
        GraphicSettings::SaveSettingValue(GraphicSettingsType::PostProcessing, isWanted);
        GraphicSettings::ApplySetting(GraphicSettingsType::PostProcessing);
        EXPECT_EQ(post.IsEnabled(), level == 2 && isWanted);
    }
}

}  // namespace
}  // namespace Corvane::Falvora
