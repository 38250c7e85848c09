#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Picture.h"
#include "engine/graphics/Sky.h"
#include "engine/graphics/TerrainRenderer.h"
#include "engine/graphics/Window.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/TerrainCollider.h"
#include "engine/scene/Template.h"
#include "tests/TemporaryFolder.h"
#include "tests/TestWorld.h"

namespace Kite {
namespace {

class SceneGraphics : public FolderTest {
protected:
    SceneGraphics() { Graphics::AddTypes(); }
    void Write(const std::string& name, const std::string& text) { std::ofstream(folder / name) << text; }
};

TEST_F(SceneGraphics, AModelIsWrittenDownInItsTemplateAndSharedByItsCopies) {
    Write("Grey.xml", "<Material color='#808080' pattern='Camouflage sand olive'/>");
    Write("Jet.xml",
          "<Object><MeshRenderer material='Grey'>"
          "<Box size='2 1 4' color='steel'/><Wing at='1 0 0' mirror='true' span='3' color='paint1'/>"
          "<Box size='1 1 1' at='0 0 9' step='0 0 2' copies='2'/></MeshRenderer></Object>");
    Write("Bad.xml", "<Object>\n<MeshRenderer>\n<Box color='pinkish'/></MeshRenderer></Object>");
    Assets assets(folder);
    TestWorld world(&assets);
    auto jet = assets.Load<Template>("Jet");
    ASSERT_TRUE(jet);
    auto& one = world.Instantiate<MeshRenderer>(*jet);
    auto& two = world.Instantiate<MeshRenderer>(*jet);
    EXPECT_EQ(one.mesh, two.mesh);
    EXPECT_LT(Distance(one.mesh->Box().Size(), {8, 1, 14.5f}), 0.01f);

    // A changed material is that renderer's own.
    EXPECT_EQ(one.SharedMaterial(), two.SharedMaterial());
    one.OwnMaterial().color = {1, 0, 0, 1};
    EXPECT_EQ(two.SharedMaterial()->color, (Color{128 / 255.0f, 128 / 255.0f, 128 / 255.0f, 1}));
    EXPECT_EQ(&one.OwnMaterial(), one.SharedMaterial().get());

    one.Object().SetPose({100, 0, 0}, FromEulerDegrees(0, 90, 0));
    EXPECT_LT(Distance(one.WorldBounds().Size(), {14.5f, 1, 8}), 0.01f);

    LogCapture log;
    EXPECT_FALSE(assets.Load<Template>("Bad"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Bad.xml:3")) << log.Lines().back().text;
}

TEST_F(SceneGraphics, WhatStandsStillIsJoined) {
    TestWorld world;
    auto& town = world.Create("Town");
    MeshBuilder builder;
    builder.Box({1, 1, 1}, {});
    std::shared_ptr<const Mesh> house = builder.Build();
    for (int i = 0; i < 20; ++i) {
        auto& object = world.Create("House", &town);
        object.SetPosition({float(i) * 10 + 1, 0, 5});
        object.Add<MeshRenderer>().mesh = house;
    }
    world.Frame();
    const Frame& frame = Graphics::Of(world).LastFrame();
    EXPECT_EQ(frame.meshes.size(), 20u);
    auto& batch = town.Add<StaticBatch>();
    world.Frame();
    ASSERT_EQ(frame.meshes.size(), 1u);
    EXPECT_EQ(frame.meshes[0].mesh->TriangleCount(), 20 * 12);
    EXPECT_NEAR(frame.meshes[0].mesh->Box().Size().x, 191, 0.01f);
    town.DestroyComponent(batch);
    world.Frame();
    EXPECT_EQ(frame.meshes.size(), 20u);
}

TEST_F(SceneGraphics, LandIsSolidWhereItIsSeen) {
    Write("Bay.xml",
          "<Land size='4000 3000' points='33' seed='3'><Flat at='200 -300' size='400 400' height='25'/></Land>");
    Assets assets(folder);
    auto window = Window::Open({.title = "", .width = 32, .height = 32, .isOffscreen = true});
    if (!window) GTEST_SKIP() << "Nothing can be drawn here";
    TestWorld world(&assets);
    world.AddPart<Graphics>(window.get());
    world.Create("Eye").Add<Camera>();
    std::shared_ptr<const HeightMap> heights = assets.Load<HeightMap>("Bay");
    ASSERT_TRUE(heights);
    EXPECT_FLOAT_EQ(heights->HeightAt(250, -250), 25);

    auto& land = world.Create("Land");
    land.SetPosition({1000, 10, 0});
    land.Add<TerrainRenderer>().SetHeights(heights);
    land.Add<TerrainCollider>().SetHeights(heights);
    for (float x = -1900; x < 1900; x += 371) {
        RayHit hit = Physics::Raycast({x + 1000, 3000, 123}, {0, -1, 0}, 5000);
        ASSERT_TRUE(hit.collider) << x;
        EXPECT_NEAR(hit.point.y, heights->HeightAt(x, 123) + 10, 0.05f) << x;
    }
    // Every corner above the water lies in the surface.
    world.Frame();
    ASSERT_FALSE(Graphics::Of(world).LastFrame().meshes.empty());
    for (const MeshItem& item : Graphics::Of(world).LastFrame().meshes) {
        if (item.nearest > 0) continue;
        float highest = item.mesh->Box().Highest().y;
        for (const MeshVertex& vertex : item.mesh->Vertices()) {
            ASSERT_LE(vertex.position.y, heights->HeightAt(vertex.position.x, vertex.position.z) + 0.05f);
        }
        EXPECT_GT(highest, -100);
    }
}

TEST_F(SceneGraphics, LandAheadIsBuiltPieceByPieceAndNeverMissing) {
    auto window = Window::Open({.title = "", .width = 32, .height = 32, .isOffscreen = true});
    if (!window) GTEST_SKIP() << "Nothing can be drawn here";
    TestWorld world;
    Graphics& graphics = world.AddPart<Graphics>(window.get());
    graphics.isDrawing = false;
    SceneObject& eye = world.Create("Eye");
    eye.Add<Camera>();
    auto& land = world.Create("Land").Add<TerrainRenderer>();
    // Coarser land leaves out the peaks and valleys between its points.
    land.SetHeights(HeightMap::FromFunction(257, 257, {19200, 19200}, [](float x, float z) {
        return 500 + 400 * std::sin(x / 190) + 400 * std::cos(z / 230);
    }));
    constexpr int Tiles = 64;

    std::set<std::uint64_t> built;
    for (float z = -9000; z < 9000; z += 10) {
        eye.SetPosition({-1300, 100, z});
        world.Frame(1 / 30.0f);
        std::set<std::uint64_t> all;
        int shown = 0;
        for (const MeshItem& item : graphics.LastFrame().meshes) {
            all.insert(item.mesh->Id());
            const float far = Distance(item.mesh->Box().center, eye.Position());
            shown += item.ShareAt(far) == 1;
        }
        ASSERT_EQ(shown, Tiles) << "a hole or land twice, seen from " << z;
        const auto fresh = std::ranges::count_if(all, [&](std::uint64_t id) { return !built.contains(id); });
        if (!built.empty()) ASSERT_LE(fresh, 1) << "at " << z;
        built = std::move(all);
    }
}

TEST_F(SceneGraphics, WoodsAreSeenEitherFromNearOrFromAfar) {
    Write("Plain.xml", "<Land size='6000 6000' points='33'><Flat size='9000 9000' height='20'/></Land>");
    Write("Tree.xml", "<Shapes><Box size='4 9 4' at='0 4.5 0'/></Shapes>");
    Write("FarTree.xml", "<Shapes><Round turn='-90 0 0' points='0 4, 900 0' sides='3'/></Shapes>");
    Write("Woods.xml",
          "<Object><TerrainRenderer heights='Plain'/><Object name='Woods'>"
          "<LandCover meshes='Tree' fromAfar='FarTree' distance='150' farthest='3500'/></Object></Object>");
    auto window = Window::Open({.title = "", .width = 32, .height = 32, .isOffscreen = true});
    if (!window) GTEST_SKIP() << "Nothing can be drawn here";
    Assets assets(folder);
    TestWorld world(&assets);
    Graphics& graphics = world.AddPart<Graphics>(window.get());
    graphics.isDrawing = false;
    SceneObject& eye = world.Create("Eye");
    eye.Add<Camera>();
    auto woods = assets.Load<Template>("Woods");
    ASSERT_TRUE(woods);
    world.Instantiate<TerrainRenderer>(*woods);
    int simple = 0;
    for (float z = -3000; z < 3000; z += 70) {
        eye.SetPosition({0, 300, z});
        world.Frame(1 / 30.0f);
        std::map<std::pair<int, int>, int> squares;  // how often each is shown
        for (const MeshItem& item : graphics.LastFrame().meshes) {
            if (item.material) continue;  // the land
            const Vector3& center = item.mesh->Box().center;
            const float far = Distance(center, eye.Position());
            const bool isShown = item.ShareAt(far) == 1;
            if (far < 3000) squares[{int(center.x + 3000) / 600, int(center.z + 3000) / 600}] += isShown;
            simple += isShown && item.nearest > 0;
        }
        EXPECT_GT(squares.size(), 30u);
        for (const auto& [square, count] : squares)
            EXPECT_EQ(count, 1) << square.first << " " << square.second << " seen from " << z;
    }
    EXPECT_GT(simple, 0);
}

/// Of each model all triangles are drawn and no others; only what lies flat on the ground is left out.
TEST_F(SceneGraphics, WhatIsStrewnOverTheLandStaysWhole) {
    auto window = Window::Open({.title = "", .width = 32, .height = 32, .isOffscreen = true});
    if (!window) GTEST_SKIP() << "Nothing can be drawn here";
    constexpr float Ground = 20;
    Write("Plain.xml", "<Land size='600 600' points='9'><Flat size='3000 3000' height='20'/></Land>");
    Write("Balloon.xml", "<Shapes><Box size='4 4 4' at='0 9 0'/></Shapes>");
    std::vector<std::string> models{"Balloon"};
    for (const auto& file : std::filesystem::directory_iterator("assets/Props")) {
        std::ifstream stream(file.path());
        for (std::string line; std::getline(stream, line);) {
            if (line == "<Shapes>") models.push_back("Props/" + file.path().stem().string());
        }
    }
    std::string scene = "<Object><TerrainRenderer heights='Plain'/>";
    for (const std::string& model : models)
        scene += "<Object name='Wood'><LandCover meshes='" + model + "' distance='150' scale='1 1'/></Object>";
    Write("Scene.xml", scene + "</Object>");
    Assets assets(folder);
    assets.AddFolder("assets");
    TestWorld world(&assets);
    Graphics& graphics = world.AddPart<Graphics>(window.get());
    graphics.isDrawing = false;
    world.Create("Eye").Add<Camera>();
    world.Instantiate<TerrainRenderer>(*assets.Load<Template>("Scene"));
    world.Frame();
    std::vector<const Mesh*> woods;
    for (const MeshItem& item : graphics.LastFrame().meshes) {
        if (!item.material) woods.push_back(item.mesh);  // else it is land
    }
    EXPECT_GT(models.size(), 20u);
    ASSERT_EQ(woods.size(), models.size());

    using Triangle = std::array<Vector3, 3>;
    const auto trianglesOf = [](const Mesh& mesh, float ground) {
        std::vector<Triangle> triangles(mesh.Indices().size() / 3);
        for (std::size_t i = 0; i < mesh.Indices().size(); ++i)
            triangles[i / 3][i % 3] = mesh.Vertices()[mesh.Indices()[i]].position - Vector3(0, ground, 0);
        return triangles;
    };
    const auto has = [](const std::vector<Triangle>& all, const Triangle& one) {
        return std::ranges::any_of(all, [&](const Triangle& other) {  // turned and moved, but as large and high
            for (std::size_t i = 0; i < 3; ++i) {
                const float side = Distance(one[i], one[(i + 1) % 3]),
                            otherSide = Distance(other[i], other[(i + 1) % 3]);
                if (std::fabs(one[i].y - other[i].y) > 0.01f || std::fabs(side - otherSide) > 0.01f) return false;
            }
            return true;
        });
    };
    for (std::size_t i = 0; i < models.size(); ++i) {
        const std::vector<Triangle> drawn = trianglesOf(*woods[i], Ground);
        const std::vector<Triangle> whole = trianglesOf(*assets.Load<Mesh>(models[i]), 0);
        EXPECT_TRUE(std::ranges::all_of(drawn, [&](const Triangle& one) { return has(whole, one); })) << models[i];
        EXPECT_TRUE(std::ranges::all_of(whole, [&](const Triangle& one) {
            const bool isOnGround = std::ranges::all_of(one, [](const Vector3& corner) { return corner.y < 0.1f; });
            return isOnGround || has(drawn, one);
        })) << models[i];
    }
}

TEST_F(SceneGraphics, AMeshIsSolidToo) {
    TestWorld world;
    MeshBuilder builder;
    builder.Block({10, 10, 10}, {0, 0}, {});  // a pyramid
    auto& object = world.Create("Pyramid");
    object.Add<MeshRenderer>().mesh = builder.Build();
    object.Add<MeshCollider>();
    EXPECT_NEAR(Physics::Raycast({2.5f, 20, 0.1f}, {0, -1, 0}, 50).point.y, 5, 0.05f);
}

TEST_F(SceneGraphics, PicturesSurviveTheirFileAndBrokenOnesAreLogged) {
    Texture picture(3, 2, {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 9, 9, 9, 255, 1, 2, 3, 255, 4, 5, 6, 255});
    EXPECT_TRUE(SavePicture(folder / "a.png", picture));
    auto read = LoadPicture(folder / "a.png");
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Pixels(), picture.Pixels());
    EXPECT_EQ(read->Pixel(1, 0), (Color{0, 1, 0, 1}));
    EXPECT_EQ(read->Pixel(-5, 0), read->Pixel(0, 0));
    read->repeats = true;
    EXPECT_EQ(read->Pixel(-1, 2), read->Pixel(2, 0));

    LogCapture log;
    std::filesystem::resize_file(folder / "a.png", 40);
    EXPECT_FALSE(LoadPicture(folder / "a.png"));
    EXPECT_FALSE(LoadPicture(folder / "none.png"));
    EXPECT_EQ(log.Count(LogLevel::Error), 2);
}

}  // namespace
}  // namespace Kite
