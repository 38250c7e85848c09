#include "engine/graphics/Terrain.h"

#include <map>

#include <gtest/gtest.h>
#include <glm/geometric.hpp>

#include "engine/graphics/Colors.h"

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
            tile.Build(detail, level, LandColors::Temperate());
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

/// Snow and rock meet along a clean line: no triangle is a bit of both.
TEST(Land, SnowEndsWhereCliffsBegin) {
    auto range = HeightMap::FromFunction(33, 33, {3200, 3200}, [](float x, float z) {
        return 300 + std::max(0.0f, 900 - std::fabs(x + z * 0.3f) * 1.7f);
    });
    LandColors colors;
    colors.bands = {{0, {1, 1, 1, 1}}};
    colors.cliff = {0, 0, 0, 1};
    colors.variety = 0;
    const std::uint32_t snow = PackColor({1, 1, 1, 1}), rock = PackColor(colors.cliff);
    for (LandTile& tile : CutLand(*range, 32)) {
        for (int detail = 0; detail < 3; ++detail) {
            tile.Build(detail, *range, colors);
            const auto& vertices = tile.levels[detail]->Vertices();
            std::map<std::uint32_t, int> triangles;
            for (std::size_t i = 0; i < vertices.size(); i += 3) {
                EXPECT_EQ(vertices[i].rgba, vertices[i + 1].rgba);
                EXPECT_EQ(vertices[i].rgba, vertices[i + 2].rgba);
                ++triangles[vertices[i].rgba];
            }
            EXPECT_GT(triangles[snow], 0);
            EXPECT_GT(triangles[rock], 0);
            EXPECT_EQ(triangles.size(), 2u);
        }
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
