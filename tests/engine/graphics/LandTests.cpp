#include <algorithm>
#include <map>
#include <set>

#include <gtest/gtest.h>
#include <glm/geometric.hpp>

#include "engine/graphics/Colors.h"
#include "engine/graphics/Land.h"
#include "engine/graphics/LandTile.h"

namespace Kite {
namespace {

TEST(Land, ItsFeaturesAreWhereTheyAreWrittenDown) {
    Land land;
    land.size = {8000, 8000};
    land.land = 1;
    land.height = 900;
    land.cuts = {{{{-4000, 0}, {0, 0}, {0, -4000}}, 400, -30, 300}};
    land.flats = {{{2500, 2500}, {600, 300}, 0, 40, 200}};
    auto heights = land.Build();

    for (Vector2 way : {Vector2(-2000, 0), Vector2(0, 0), Vector2(0, -2500)})
        EXPECT_FLOAT_EQ(heights->HeightAt(way.x, way.y), -30) << way.x << " " << way.y;
    for (Vector2 runway : {Vector2(2250, 2500), Vector2(2750, 2600)})
        EXPECT_FLOAT_EQ(heights->HeightAt(runway.x, runway.y), 40) << runway.x << " " << runway.y;
    EXPECT_GT(heights->HeightAt(-2000, 1500), 50);
}

TEST(Land, TheSkirtsOfATileFaceItsNeighbours) {
    HeightMap level(9, 9, {800, 800});
    for (LandTile& tile : CutLand(level, 8)) {
        for (int detail = 0; detail < 3; ++detail) {
            tile.Build(detail, level, LandColors::Temperate(), Axis::Up);
            const auto& mesh = tile.levels[detail];
            int walls = 0;
            for (std::size_t i = 0; i < mesh->Indices().size(); i += 3) {
                auto corner = [&](std::size_t k) { return mesh->Vertices()[mesh->Indices()[i + k]].position; };
                Vector3 face = glm::cross(corner(1) - corner(0), corner(2) - corner(0));
                if (std::fabs(face.y) > 1) continue;  // ground
                ++walls;
                EXPECT_GT(glm::dot(face, corner(0)), 0) << "seen from within only";
            }
            EXPECT_GT(walls, 0);
        }
    }
}

/// Mountains in the sea.
std::shared_ptr<HeightMap> RaiseRange() {
    return HeightMap::FromFunction(65, 65, {6400, 6400}, [](float x, float z) {
        return std::max(0.0f, 900 - std::fabs(x + z * 0.6f - 500) * 1.3f) + 150 * std::sin(z / 420) - 60;
    });
}

LandColors SnowAndRock() {
    LandColors colors;
    colors.bands = {{0, {1, 1, 1, 1}}};
    colors.cliff = {0, 0, 0, 1};
    colors.variety = 0;
    return colors;
}

/// Snow, rock and heather meet along clean lines: no triangle is a bit of two, nor are the walls between two squares.
TEST(Land, SnowEndsWhereCliffsBegin) {
    const std::shared_ptr<HeightMap> range = RaiseRange();
    LandColors colors = SnowAndRock();
    colors.patches = {{{1, 0, 0, 1}, 1500, 0.5f, -1000, 1000, true}};
    const std::uint32_t snow = PackColor({1, 1, 1, 1}), rock = PackColor(colors.cliff);
    for (LandTile& tile : CutLand(*range, 64)) {
        for (int detail = 0; detail < 3; ++detail) {
            tile.Build(detail, *range, colors, Axis::Up);
            const Mesh& mesh = *tile.levels[detail];
            std::map<std::uint32_t, int> triangles;
            for (std::size_t i = 0; i < mesh.Indices().size(); i += 3) {
                const auto corner = [&](std::size_t k) { return mesh.Vertices()[mesh.Indices()[i + k]]; };
                EXPECT_EQ(corner(0).rgba, corner(1).rgba);
                EXPECT_EQ(corner(0).rgba, corner(2).rgba);
                ++triangles[corner(0).rgba];
            }
            EXPECT_GT(triangles[snow], 0);
            EXPECT_GT(triangles[rock], 0);
            EXPECT_GT(triangles[PackColor({1, 0, 0, 1})], 0);
            EXPECT_EQ(triangles.size(), 3u);
        }
    }
}

/// Else snow would be full of specks and dashes.
TEST(Land, RockIsSeenWhereThereIsEnoughOfIt) {
    LandColors colors = SnowAndRock();
    const std::uint32_t rock = PackColor(colors.cliff);
    for (auto [slope, isSeen] : {std::pair{0.9f, false}, {1.2f, true}}) {  // it begins at 0.88
        const auto step = HeightMap::FromFunction(
            33, 33, {3200, 3200}, [&](float x, float) { return 500 + std::clamp(x, -100.0f, 100.0f) * slope; });
        LandTile tile = CutLand(*step, 32).front();
        tile.Build(0, *step, colors, Axis::Up);
        const auto& vertices = tile.levels[0]->Vertices();
        EXPECT_EQ(std::ranges::count(vertices, rock, &MeshVertex::rgba) > 0, isSeen) << slope;
    }
}

TEST(Land, NeighboursMeetAtTheSamePoints) {
    const std::shared_ptr<HeightMap> range = RaiseRange();
    std::vector<LandTile> tiles = CutLand(*range, 32);
    ASSERT_EQ(tiles.size(), 4u);
    for (int detail = 0; detail < 3; ++detail) {
        std::set<std::pair<float, float>> border[2];  // z and height of what lies at x = 0
        for (std::size_t i = 0; i < 2; ++i) {
            tiles[i].Build(detail, *range, SnowAndRock(), glm::normalize(Vector3(1, 0.5f, 0.3f)));
            for (const MeshVertex& vertex : tiles[i].levels[detail]->Vertices()) {
                const Vector3& place = vertex.position;
                if (place.x == 0 && place.y > range->HeightAt(0, place.z) - 1) border[i].insert({place.z, place.y});
            }
        }
        EXPECT_GT(border[0].size(), std::size_t(32 >> detail) + 1) << "nothing is cut there";
        EXPECT_EQ(border[0], border[1]) << detail;
    }
}

/// So that no mountain changes its shape in one frame.
TEST(Land, ItSettlesOnTheNextStepOfDetail) {
    const std::shared_ptr<HeightMap> range = RaiseRange();
    for (int detail = 0; detail < 2; ++detail) {
        const int points = (64 >> (detail + 1)) + 1;
        const auto next = HeightMap::FromFunction(points, points, range->Size(),
                                                  [&](float x, float z) { return range->HeightAt(x, z); });
        float furthest = 0;
        for (LandTile& tile : CutLand(*range, 32)) {
            tile.Build(detail, *range, SnowAndRock(), Axis::Up);
            for (const MeshVertex& vertex : tile.levels[detail]->Vertices()) {
                const Vector3& place = vertex.position;
                const float settled = place.y + vertex.uv.x, depth = next->HeightAt(place.x, place.z) - settled;
                if (depth < 50) EXPECT_NEAR(depth, 0, 0.1f) << place.x << " " << place.z;  // else the skirt's
                furthest = std::max(furthest, std::fabs(vertex.uv.x));
            }
        }
        EXPECT_GT(furthest, 5);
    }
}

TEST(Land, HillsHideTheSunFromWhatLiesBehindThem) {
    auto ridge = HeightMap::FromFunction(41, 41, {4000, 4000},
                                         [](float x, float) { return std::max(0.0f, 500 - std::fabs(x)); });
    const Vector3 toSun = glm::normalize(Vector3(1, 0.5f, 0));
    EXPECT_GT(ridge->ShadeAt({-700, 0, 0}, toSun), 0);
    EXPECT_LT(ridge->ShadeAt({-1300, 0, 0}, toSun), 0);
    EXPECT_LT(ridge->ShadeAt({700, 0, 0}, toSun), 0);
}

}  // namespace
}  // namespace Kite
