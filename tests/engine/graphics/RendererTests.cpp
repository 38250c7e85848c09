#include "engine/graphics/Renderer.h"

#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include <functional>

#include "engine/graphics/MeshBuilder.h"
#include "engine/graphics/Picture.h"
#include "engine/graphics/ShaderGlobals.h"
#include "engine/graphics/Texture3D.h"
#include "engine/graphics/Window.h"
#include "engine/graphics/gl/ShaderSources.h"

namespace Kite {
namespace {

constexpr int Width = 64, Height = 48;

/// Small pictures of plain colours, read back pixel by pixel. Places count from the lower left.
class RendererTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        window = Window::Open({.title = "", .width = Width, .height = Height, .isOffscreen = true});
        if (window) renderer = std::make_unique<Renderer>(*window);
    }
    static void TearDownTestSuite() {
        renderer.reset();
        window.reset();
    }
    void SetUp() override {
        if (!window) GTEST_SKIP() << "Nothing can be drawn here";
        ShaderGlobals::Reset();
        Quality::SetLevel(0);
        view.camera.position = {0, 0, -10};
        view.background = ViewItem::Background::Color;
        view.backgroundColor = {0, 0, 1, 1};
        frame.surroundings.fogMode = FogMode::Off;
        for (Material* material : {&red, &green}) material->shading = Material::Shading::Unlit;
        red.color = {1, 0, 0, 1};
        green.color = {0, 1, 0, 1};
        MeshBuilder builder;
        builder.Box({4, 4, 1}, {{1, 1, 1, 1}});
        box = builder.Build();
    }

    void Add(const Material& material, const Vector3& position, int layer = 0) {
        MeshItem& item = frame.meshes.emplace_back();
        item.mesh = box.get();
        item.material = &material;
        item.pose[3] = Vector4(position, 1);
        item.layer = layer;
    }
    void Draw() {
        if (frame.views.empty()) frame.views.push_back(view);
        renderer->Draw(frame);
        picture = window->ReadPicture();
        window->Swap();
    }
    /// Through the middle of that pixel which the middle of the picture touches.
    Vector3 AheadInPixel() const {
        const float slope = std::tan(view.camera.fieldOfView / DegreesPerRadian / 2);
        return {slope * view.camera.aspect / Width, slope / Height, 1};
    }
    /// "r", "g", "b", "w", "k" or "?" for anything between.
    static char Look(const Texture& from, float x, float y) {
        Color c = from.Pixel(int(x * float(from.Width())), int((1 - y) * float(from.Height())));
        auto high = [](float v) { return v > 0.8f; };
        auto low = [](float v) { return v < 0.2f; };
        if (high(c.r) && high(c.g) && high(c.b)) return 'w';
        if (low(c.r) && low(c.g) && low(c.b)) return 'k';
        if (high(c.r) && low(c.g) && low(c.b)) return 'r';
        if (low(c.r) && high(c.g) && low(c.b)) return 'g';
        if (low(c.r) && low(c.g) && high(c.b)) return 'b';
        return '?';
    }
    char At(float x, float y) const { return Look(*picture, x, y); }

    static inline std::unique_ptr<Window> window;
    static inline std::unique_ptr<Renderer> renderer;
    Frame frame;
    ViewItem view;
    Material red, green;
    std::shared_ptr<Mesh> box;
    std::unique_ptr<Texture> picture;
};

TEST_F(RendererTest, WhatIsNearerHidesWhatIsBehindAndEverythingHasItsPlace) {
    Add(green, {0, 0, 5});
    Add(red, {2, 0, 0});
    Add(green, {-3, 3, 0});
    for (int quality = 0; quality < Quality::Count; ++quality) {
        Quality::SetLevel(quality);
        Draw();
        EXPECT_EQ(At(0.6f, 0.5f), 'r') << quality;
        EXPECT_EQ(At(0.47f, 0.47f), 'g') << quality;
        EXPECT_EQ(At(0.3f, 0.75f), 'g') << quality;  // left and above
        EXPECT_EQ(At(0.05f, 0.05f), 'b') << quality;
    }
}

TEST_F(RendererTest, CamerasLeaveOutLayersAndWhatIsTooFarForThem) {
    Add(red, {0, 0, 0}, 3);
    view.layers = ~(1u << 3);
    Draw();
    EXPECT_EQ(At(0.5f, 0.5f), 'b');

    std::array<float, 32> distances;
    distances.fill(1000);
    for (auto [distance, seen] : {std::pair{20.0f, 'r'}, {7.5f, '?'}, {5.0f, 'b'}}) {  // it fades before it goes
        distances[3] = distance;
        frame.views[0].layers = ~0u;
        frame.views[0].cullDistances = &distances;
        Draw();
        EXPECT_EQ(At(0.5f, 0.5f), seen) << distance;
    }
}

TEST_F(RendererTest, LandSettlesBeforeTheNextDetailTakesOver) {
    std::vector<MeshVertex> vertices = box->Vertices();
    for (MeshVertex& vertex : vertices) vertex.uv.x = 8;
    const Mesh land(vertices, box->Indices());
    Add(red, {0, 0, 0});
    frame.meshes[0].mesh = &land;
    for (auto [from, below, above] : {std::tuple{100.0f, 'r', 'b'}, {8.0f, 'b', 'r'}}) {  // it is 10 away
        frame.meshes[0].settlingFrom = from;
        frame.meshes[0].settlingTo = from + 4;
        Draw();
        EXPECT_EQ(At(0.5f, 0.5f), below) << from;
        EXPECT_EQ(At(0.5f, 0.85f), above) << from;
    }
}

TEST_F(RendererTest, StepsOfDetailFadeIntoEachOtherWithoutAHole) {
    Add(red, {0, 0, 0});
    Add(green, {0, 0, 0});
    for (MeshItem& land : frame.meshes) land.settlingFrom = land.settlingTo = 100;
    frame.meshes[1].nearest = 8;
    frame.meshes[1].appearing = 4;
    Draw();
    Color half = picture->Pixel(Width / 2, Height / 2);
    EXPECT_NEAR(half.r, 0.5f, 0.02f);
    EXPECT_NEAR(half.g, 0.5f, 0.02f);
    EXPECT_NEAR(half.b, 0, 0.01f);

    // What has no next step turns into what stands behind it.
    frame.meshes = {frame.meshes[0]};
    frame.meshes[0].settlingTo = 0;
    frame.meshes[0].farthest = 12;
    frame.meshes[0].vanishing = 4;
    Draw();
    half = picture->Pixel(Width / 2, Height / 2);
    EXPECT_NEAR(half.r, 0.5f, 0.02f);
    EXPECT_NEAR(half.b, 0.5f, 0.02f);
}

TEST_F(RendererTest, NoSunReachesWhatStandsInTheShade) {
    Material white;
    Mesh shaded;
    shaded.Append(*box, Matrix4(1), true);
    for (bool isLampNear : {false, true}) {  // its light is worked out for each pixel
        frame.meshes.clear();
        Add(white, {-2, 0, 0});
        Add(white, {2, 0, 0});
        frame.meshes[0].mesh = &shaded;
        if (isLampNear) frame.lights.push_back({{0, 0, 40}, 45, {1, 1, 1, 1}, 0.01f});
        Draw();
        const auto brightness = [&](float x) { return picture->Pixel(int(x * Width), Height / 2).g; };
        EXPECT_LT(brightness(0.4f), brightness(0.6f) - 0.05f) << isLampNear;
        EXPECT_GT(brightness(0.4f), 0.2f) << isLampNear;
    }
}

TEST_F(RendererTest, ATextureShowsWhatItsCameraSeesTheRightWayUp) {
    RenderTexture screen(32, 32);
    Add(red, {0, 2.5f, 0});
    view.target = &screen;
    frame.views.push_back(view);
    DrawList2D canvas;  // covers the lower left quarter with it
    canvas.vertices = {{{0, 0}, {0, 1}, ~0u}, {{0, 24}, {0, 0}, ~0u}, {{32, 24}, {1, 0}, ~0u}, {{32, 0}, {1, 1}, ~0u}};
    canvas.indices = {0, 1, 2, 0, 2, 3};
    canvas.commands = {{DrawList2D::Command::Kind::Draw, &screen, false, 0, 6}};
    frame.canvases.push_back(&canvas);
    for (int quality : {0, 2}) {
        Quality::SetLevel(quality);
        Draw();
        auto inside = renderer->ReadPicture(screen);
        EXPECT_EQ(Look(*inside, 0.5f, 0.8f), 'r');
        EXPECT_EQ(Look(*inside, 0.5f, 0.2f), 'b');
        EXPECT_EQ(At(0.25f, 0.4f), 'r');
        EXPECT_EQ(At(0.25f, 0.1f), 'b');
        EXPECT_EQ(At(0.75f, 0.75f), 'k');  // no camera draws on the screen
    }
}

TEST_F(RendererTest, ATextureThatNoCameraHasDrawnYetDisturbsNobody) {
    RenderTexture dark(8, 8);
    DrawList2D canvas;  // it on the left, then plain white on the right
    for (float left : {0.0f, 32.0f}) {
        for (Vector2 corner : {Vector2(0, 0), Vector2(0, 48), Vector2(32, 48), Vector2(32, 0)}) {
            canvas.vertices.push_back({corner + Vector2(left, 0), {0, 0}, ~0u});
        }
    }
    canvas.indices = {0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7};
    canvas.commands = {{DrawList2D::Command::Kind::Draw, &dark, false, 0, 6},
                       {DrawList2D::Command::Kind::Draw, nullptr, false, 6, 6}};
    frame.canvases.push_back(&canvas);
    Draw();
    EXPECT_EQ(At(0.25f, 0.5f), 'k');
    EXPECT_EQ(At(0.75f, 0.5f), 'w');
}

/// Without it a driver may do anything, even end the game.
TEST_F(RendererTest, ShadersHaveTheirSceneBeforeTheFirstCamera) {
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, 0);
    Renderer fresh(*window);
    GLint buffer = 0, size = 0;
    glGetIntegeri_v(GL_UNIFORM_BUFFER_BINDING, 0, &buffer);
    ASSERT_NE(buffer, 0);
    glBindBuffer(GL_UNIFORM_BUFFER, buffer);
    glGetBufferParameteriv(GL_UNIFORM_BUFFER, GL_BUFFER_SIZE, &size);
    EXPECT_GE(size, GLint(sizeof(SceneBlock)));
}

TEST_F(RendererTest, MasksNestAndEnd) {
    DrawList2D canvas;
    using Kind = DrawList2D::Command::Kind;
    auto add = [&](Kind kind, float left, float right, std::uint32_t rgba) {
        auto first = std::uint32_t(canvas.vertices.size()), index = std::uint32_t(canvas.indices.size());
        for (Vector2 corner : {Vector2(left, 0), Vector2(left, 48), Vector2(right, 48), Vector2(right, 0)}) {
            canvas.vertices.push_back({corner, {0, 0}, rgba});
        }
        for (std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) canvas.indices.push_back(first + corner);
        canvas.commands.push_back({kind, nullptr, false, index, 6});
    };
    constexpr std::uint32_t Red = 0xff0000ff, Green = 0xff00ff00, White = 0xffffffff;
    add(Kind::PushMask, 10, 50, White);
    add(Kind::Draw, 0, 64, Red);
    add(Kind::PushMask, 0, 30, White);
    add(Kind::Draw, 0, 64, Green);
    canvas.commands.push_back({Kind::PopMask});
    add(Kind::Draw, 45, 64, White);
    canvas.commands.push_back({Kind::PopMask});
    add(Kind::Draw, 60, 64, Green);
    frame.canvases.push_back(&canvas);
    Draw();
    EXPECT_EQ(At(5 / 64.0f, 0.5f), 'b');
    EXPECT_EQ(At(20 / 64.0f, 0.5f), 'g');
    EXPECT_EQ(At(40 / 64.0f, 0.5f), 'r');
    EXPECT_EQ(At(47 / 64.0f, 0.5f), 'w');
    EXPECT_EQ(At(55 / 64.0f, 0.5f), 'b');
    EXPECT_EQ(At(62 / 64.0f, 0.5f), 'g');
}

TEST_F(RendererTest, ACanvasInTheWorldStandsAmongTheThings) {
    DrawList2D canvas;
    canvas.isInWorld = true;
    canvas.transform[3] = Vector4(-8, -1, 0, 1);
    canvas.vertices = {{{0, 0}, {}, ~0u}, {{0, 2}, {}, ~0u}, {{16, 2}, {}, ~0u}, {{16, 0}, {}, ~0u}};
    canvas.indices = {0, 1, 2, 0, 2, 3};
    canvas.commands = {{DrawList2D::Command::Kind::Draw, nullptr, false, 0, 6}};
    frame.canvases.push_back(&canvas);
    Add(red, {-4, 0, -2});  // before it
    Add(green, {4, 0, 4});  // behind it
    Draw();
    EXPECT_EQ(At(0.2f, 0.5f), 'r');
    EXPECT_EQ(At(0.5f, 0.5f), 'w');
    EXPECT_EQ(At(0.7f, 0.5f), 'w');
    EXPECT_EQ(At(0.7f, 0.62f), 'g');
    EXPECT_EQ(At(0.5f, 0.9f), 'b');
}

TEST_F(RendererTest, TheColourTableChangesTheFinishedPicture) {
    auto table = Texture3D::Neutral();
    for (Color& color : table->Pixels()) std::swap(color.r, color.b);
    ShaderGlobals::SetTexture3D("_lut3D", table);
    Add(green, {0, 0, 0});
    Draw();
    EXPECT_EQ(At(0.05f, 0.5f), 'b');
    ShaderGlobals::SetKeyword("TONEMAP_LUT3D", true);
    Draw();
    EXPECT_EQ(At(0.05f, 0.5f), 'r');
    EXPECT_EQ(At(0.5f, 0.5f), 'g');

    for (Color& color : table->Pixels()) color = {1, 1, 1, 1};
    table->Changed();
    Draw();
    EXPECT_EQ(At(0.5f, 0.5f), 'w');
}

/// It made one white patch of the sun, its glare and the clouds beside it.
TEST_F(RendererTest, GlowDoesNotBleachWhatIsBright) {
    const PostProcessSettings post;
    view.post = &post;
    view.backgroundColor = {0.9f, 0.9f, 0.9f, 1};
    Material white = red;
    white.color = {1, 1, 1, 1};
    Add(white, {0, 0, 0});
    Draw();
    const float beside = picture->Pixel(Width / 2 + 8, Height / 2).r;
    EXPECT_GT(beside, 0.905f);
    EXPECT_LT(beside, 0.95f);
}

TEST_F(RendererTest, AHiddenModelDissolvesWithItsShadowOnlyWhereTheSceneSaysSo) {
    MeshBuilder builder;
    builder.Place(ZeroVector, {-90, 0, 0});
    builder.Ground({4, 4}, {{1, 1, 1, 1}});
    box = builder.Build();
    MaterialValues hidden;
    hidden.Set("_Dissolve", 0.0f);
    for (auto shading : {Material::Shading::Lit, Material::Shading::Shadow}) {
        Material material;
        material.shading = shading;
        frame.meshes.clear();
        Add(material, {0, 0, 0});
        frame.meshes[0].properties = &hidden;
        for (bool canDissolve : {false, true}) {
            ShaderGlobals::SetKeyword("MATERIAL_DISSOLVE", canDissolve);
            Draw();
            EXPECT_EQ(At(0.5f, 0.5f) == 'b', canDissolve) << int(shading);
        }
    }
}

TEST_F(RendererTest, ChangedPicturesAndMeshesAreRenewed) {
    Texture paint(2, 2, std::vector<std::uint8_t>(16, 255));
    red.color = {1, 1, 1, 1};
    red.texture = std::shared_ptr<const Texture>(std::shared_ptr<void>(), &paint);
    Add(red, {0, 0, 0});
    Draw();
    EXPECT_EQ(At(0.5f, 0.5f), 'w');
    for (std::size_t i = 0; i < 16; i += 4) paint.Pixels()[i] = 0;
    paint.Changed();
    for (std::size_t i = 2; i < 16; i += 4) paint.Pixels()[i] = 0;
    paint.Changed(0, 1);
    Draw();
    EXPECT_EQ(At(0.5f, 0.5f), 'g');

    box->Set({}, {});
    Draw();
    EXPECT_EQ(At(0.5f, 0.5f), 'b');
}

TEST_F(RendererTest, APictureThatCanBeReadAgainIsKeptByTheCardAlone) {
    const std::vector<std::uint8_t> green{0, 255, 0, 255};
    int readings = 0;
    auto paint = std::make_shared<Texture>(1, 1, green);
    paint->SetSource([&] { return ++readings, green; });
    red.color = {1, 1, 1, 1};
    red.texture = paint;
    Add(red, {0, 0, 0});
    Draw();
    const auto items = std::exchange(frame.meshes, {});
    for (int i = 0; i < 150; ++i) renderer->Draw(frame);
    frame.meshes = items;
    Draw();
    EXPECT_EQ(At(0.5f, 0.5f), 'g');
    EXPECT_EQ(readings, 0);
    EXPECT_EQ(paint->Pixel(0, 0), (Color{0, 1, 0, 1}));
    EXPECT_EQ(readings, 1);
}

TEST_F(RendererTest, APictureDrawnSmallShowsTheMeanOfWhatLiesInEachPixel) {
    Texture stripes(Width * 4, Height * 4 - 1);  // black and white in turns; red in the lower half
    stripes.hasMipmaps = true;
    for (int y = 0; y < stripes.Height(); ++y) {
        for (int x = 0; x < stripes.Width(); ++x) {
            const std::uint8_t rest = y < stripes.Height() / 2 && x % 2 ? 255 : 0;
            const std::uint8_t pixel[] = {y < stripes.Height() / 2 ? rest : std::uint8_t(255), rest, rest, 255};
            std::ranges::copy(pixel, stripes.Pixels().begin() + (y * stripes.Width() + x) * 4);
        }
    }
    DrawList2D canvas;
    canvas.vertices = {
        {{0, 0}, {0, 1}, ~0u}, {{0, Height}, {0, 0}, ~0u}, {{Width, Height}, {1, 0}, ~0u}, {{Width, 0}, {1, 1}, ~0u}};
    canvas.indices = {0, 1, 2, 0, 2, 3};
    canvas.commands = {{DrawList2D::Command::Kind::Draw, &stripes, false, 0, 6}};
    frame.canvases.push_back(&canvas);
    Draw();
    for (int x = 1; x < Width - 1; ++x) {
        EXPECT_NEAR(picture->Pixel(x, Height / 4).g, 0.5f, 0.05f) << x;
        EXPECT_EQ(At((float(x) + 0.5f) / Width, 0.25f), 'r') << x;
    }
}

TEST_F(RendererTest, GradientFogChangesItsColourAlongItsAxis) {
    frame.surroundings.fogMode = FogMode::Exponential;
    frame.surroundings.fogDensity = 10;
    frame.surroundings.fogColor = {0, 0, 0, 1};
    frame.surroundings.sunIntensity = 0;
    Add(red, {-4, 0, 0});
    Add(red, {4, 0, 0});
    for (const char* name : {"_FogColor0", "_FogColor2"}) ShaderGlobals::SetColor(name, {0, 1, 0, 1});
    for (const char* name : {"_FogColor1", "_FogColor3"}) ShaderGlobals::SetColor(name, {1, 1, 1, 1});
    ShaderGlobals::SetVector("_FogDistance", {-100, 100, 0, 100});
    const std::pair<const char*, std::string> cases[] = {
        {"NONE", "kk"}, {"GRADIENT_FOG_XY", "gw"}, {"GRADIENT_FOG_ZY", "ww"}};
    for (auto& [keyword, expected] : cases) {
        ShaderGlobals::SetKeyword(keyword, true);
        Draw();
        EXPECT_EQ((std::string{At(0.25f, 0.5f), At(0.75f, 0.5f)}), expected) << keyword;
        ShaderGlobals::SetKeyword(keyword, false);
    }
}

TEST_F(RendererTest, FullFogTakesItsPicturesColoursThinsUpwardsAndGlowsOnlyFarAway) {
    frame.surroundings.sunIntensity = 0;
    frame.surroundings.sunWay = -Axis::Forward;
    Add(red, {-4, 0, 0});
    Add(red, {4, 0, 0});
    const auto sides = [&] {
        Draw();
        return std::string{At(0.25f, 0.5f), At(0.75f, 0.5f)};
    };
    ShaderGlobals::SetKeyword("USE_FOG", true);
    ShaderGlobals::SetColor("_FogMainColor", {1, 1, 1, 1});
    ShaderGlobals::SetVector("_FogMainParms", {100, 0, 0, 1});
    EXPECT_EQ(sides(), "ww");

    ShaderGlobals::SetVector("_FogCubemapParms", {1, 0.0001f, 0, 0});
    ShaderGlobals::SetTexture("_FogCubemap",
                              std::make_shared<Texture>(2, 1, std::vector<std::uint8_t>{0, 255, 0, 255, 0, 0, 0, 255}));
    sides();
    EXPECT_GT(picture->Pixel(Width / 4, Height / 2).g, picture->Pixel(Width * 3 / 4, Height / 2).g + 0.2f);
    ShaderGlobals::SetTexture("_FogCubemap", nullptr);

    ShaderGlobals::SetColor("_FogMainColor", {0, 0, 0, 1});
    ShaderGlobals::SetKeyword("FOG_INSCATTERING", true);
    ShaderGlobals::SetColor("_InscatteringColor", {0, 2, 0, 1});
    for (auto [start, expected] : {std::pair{0.0f, "gg"}, {50, "kk"}}) {
        ShaderGlobals::SetVector("_InscatteringParams", {0, 0, start, 0.001f});
        EXPECT_EQ(sides(), expected) << start;
    }
    ShaderGlobals::SetKeyword("FOG_INSCATTERING", false);

    const auto redAt = [&](float height) {
        frame.views[0].camera.position.y = frame.meshes[0].pose[3].y = height;
        Draw();
        return picture->Pixel(Width / 4, Height / 2).r;
    };
    ShaderGlobals::SetVector("_FogMainParms", {100, 0.0002f, 0.0001f, 0.06f});
    EXPECT_GT(redAt(3000), redAt(0) + 0.2f);
}

TEST_F(RendererTest, APlainIsClearBelowTheCameraAndVanishesTowardsItsHorizon) {
    frame.surroundings.fogMode = FogMode::Exponential;
    frame.surroundings.fogDensity = 0.001f;
    frame.surroundings.fogColor = {1, 1, 1, 1};
    view.camera.position = {0, 50, 0};
    Add(red, {0, 0, 0});
    frame.meshes[0].pose[0].x = frame.meshes[0].pose[2].z = 30000;
    Draw();
    EXPECT_LT(picture->Pixel(Width / 2, Height - 1).g, 0.4f);
    EXPECT_GT(picture->Pixel(Width / 2, Height / 2 + 1).g, 0.8f);
}

TEST_F(RendererTest, TheSeaGoesOnBeyondANearFarPlane) {
    view.background = ViewItem::Background::Sky;
    view.camera.position = {0, 300, 0};
    frame.surroundings.hasSky = true;
    frame.waters.emplace_back();
    const auto belowHorizon = [&](float farPlane) {
        view.camera.farPlane = farPlane;
        frame.views.clear();
        Draw();
        return picture->Pixel(Width / 2, Height * 11 / 20);
    };
    const Color whole = belowHorizon(40000), cut = belowHorizon(1000);
    EXPECT_NEAR(cut.g, whole.g, 0.02f);
}

TEST_F(RendererTest, WavesAndCloudsBeginAnewWithoutALeap) {
    view.background = ViewItem::Background::Sky;
    view.camera.position = {0, 100, 0};
    frame.waters.emplace_back();
    for (const float cloudSpeed : {1, 2}) {
        frame.surroundings.cloudSpeed = cloudSpeed;
        const auto drawAt = [&](double time) {
            frame.time = float(time);
            Draw();
            return std::move(picture);
        };
        const auto first = drawAt(0), next = drawAt(Frame::WholeDrift);
        float leap = 0;
        for (int i = 0; i < Width * Height; ++i)
            leap = std::max(leap, std::abs(first->Pixel(i % Width, i / Width).r - next->Pixel(i % Width, i / Width).r));
        EXPECT_LT(leap, 0.02f) << cloudSpeed;
    }
}

TEST_F(RendererTest, ALineWithALeastWidthIsSeenFromAfar) {
    const auto lookAtLine = [&](float thinnest) {
        frame.Clear();
        frame.ribbonPoints = {{{-500, 0, 5000}, 1, 0xff0000ff}, {{500, 0, 5000}, 1, 0xff0000ff}};
        frame.ribbons = {{0, 2, false, 0, thinnest}};
        Draw();
        return picture->Pixel(Width / 2, Height / 2).r;
    };
    EXPECT_LT(lookAtLine(0), 0.3f);
    EXPECT_GT(lookAtLine(0.1f), 0.8f);
}

/// The sun was a bare disc whenever a missile was in view.
TEST_F(RendererTest, ALightKeepsItsGlareBesideAnother) {
    frame.seconds = 1;
    frame.flares = {{.id = 1, .position = AheadInPixel(), .isFarAway = true, .color = {1, 1, 1, 1}},
                    {.id = 2, .position = {8, 0, 0}, .color = {1, 1, 1, 1}}};
    for (int i = 0; i < 4; ++i) Draw();  // the card tells late what it sees
    for (int i = 0; i < 4; ++i) {
        Draw();
        EXPECT_GT(picture->Pixel(Width / 2, Height / 2).r, 0.4f);
    }
}

TEST_F(RendererTest, ADecoyFarAwayIsNoSecondSun) {
    frame.seconds = 1;
    const auto glareAt = [&](float distance) {
        const Vector3 place = view.camera.position + AheadInPixel() * distance;
        frame.flares = {{.id = std::uint64_t(distance), .position = place, .color = {1, 1, 1, 1}}};
        for (int i = 0; i < 4; ++i) Draw();  // the card tells late what it sees
        return picture->Pixel(Width / 2 + Width / 16, Height / 2).r;
    };
    const float near = glareAt(100);
    EXPECT_GT(near, 0.1f);
    EXPECT_LT(glareAt(4000), near / 2);
}

/// As does that of the own wing in a steep turn, or of a decoy.
TEST_F(RendererTest, ATrailThatPassesTheCameraFadesBeforeItIsCutOff) {
    view.camera.nearPlane = 2;
    const Vector3& eye = view.camera.position;
    frame.ribbonPoints = {{eye + Vector3(1, 0, 40), 1, 0xff0000ff}, {eye + Vector3(1, 0, -40), 1, 0xff0000ff}};
    frame.ribbons = {{0, 2}};
    Draw();
    float strongest = 0, steepest = 0;
    for (int x = Width / 2; x + 1 < Width; ++x) {
        const float red = picture->Pixel(x, Height / 2).r;
        strongest = std::max(strongest, red);
        steepest = std::max(steepest, red - picture->Pixel(x + 1, Height / 2).r);
    }
    EXPECT_GT(strongest, 0.5f);
    EXPECT_LT(steepest, 0.25f);
}

TEST_F(RendererTest, ATrailMeetsOtherSmokeWithoutStraightEdges) {
    const auto addTrail = [&](Vector3 from, Vector3 to, std::uint32_t rgba, float drift) {
        constexpr int Pieces = 48;
        frame.ribbons.push_back({std::uint32_t(frame.ribbonPoints.size()), Pieces + 1});
        for (int i = 0; i <= Pieces; ++i) {
            Vector3 place = Lerp(from, to, float(i) / Pieces) + Vector3(0, 0, i % 4 < 2 ? drift : -drift);
            frame.ribbonPoints.push_back({place, 12, rgba});
        }
    };
    constexpr std::uint32_t White = 0xffffffff, Black = 0xff000000;
    const std::pair<const char*, std::function<void()>> others[] = {
        {"a trail beside it", [&] { addTrail({-120, 0, 0}, {120, 0, 80}, Black, -1); }},
        {"a trail across it", [&] { addTrail({120, 0, 0}, {-120, 0, 80}, Black, 0); }},
        {"a cloud", [&] { frame.sprites.push_back({.position = {0, 0, 40}, .size = {90, 90}, .rgba = Black}); }},
    };
    for (const auto& [name, addOther] : others) {
        frame.Clear();
        addTrail({-120, 0, 0}, {120, 0, 80}, White, 1);
        addOther();
        Draw();
        float sharpest = 0;
        for (int x = 1; x < Width; ++x) {
            const float step = picture->Pixel(x, Height / 2).r - picture->Pixel(x - 1, Height / 2).r;
            sharpest = std::max(sharpest, std::abs(step));
        }
        EXPECT_LT(sharpest, 0.2f) << name;
    }
}

TEST_F(RendererTest, ClosedCloudsHideTheSun) {
    view.background = ViewItem::Background::Sky;
    view.camera.fieldOfView = 10;
    view.camera.rotation = FromEulerDegrees(-45, 0, 0);
    frame.surroundings.sunWay = -(view.camera.rotation * Axis::Forward);
    const auto sunBesideSky = [&](float clouds) {
        frame.surroundings.clouds = clouds;
        frame.surroundings.cloudColor = {0.5f, 0.5f, 0.5f, 1};
        frame.views.clear();
        Draw();
        return picture->Pixel(Width / 2, Height / 2).g - picture->Pixel(Width / 2 + 12, Height / 2).g;
    };
    EXPECT_GT(sunBesideSky(0), 0.1f);
    EXPECT_LT(sunBesideSky(1), 0.03f);
}

}  // namespace
}  // namespace Kite
