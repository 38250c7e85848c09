#include "engine/graphics/Terrain.h"

#include <map>
#include <set>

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

/// A mountain's snow is one surface: where triangles meet, they have the same colour.
TEST(Land, SnowThinsOutTowardsCliffsWithoutAnEdge) {
    auto range = HeightMap::FromFunction(33, 33, {3200, 3200}, [](float x, float z) {
        return 300 + std::max(0.0f, 900 - std::fabs(x + z * 0.3f) * 1.7f);
    });
    LandColors colors;
    colors.bands = {{0, {1, 1, 1, 1}}};
    colors.cliff = {0, 0, 0, 1};
    colors.variety = 0;
    for (LandTile& tile : CutLand(*range, 32)) {
        for (int detail = 0; detail < 3; ++detail) {
            tile.Build(detail, *range, colors);
            std::map<std::pair<float, float>, std::set<std::uint32_t>> shades;
            std::set<std::uint32_t> all;
            for (const MeshVertex& vertex : tile.levels[detail]->Vertices()) {
                const Vector3& place = vertex.position;
                if (std::max(std::fabs(place.x), std::fabs(place.z)) > 1590) continue;  // the skirt's
                shades[{place.x, place.z}].insert(vertex.rgba);
                all.insert(vertex.rgba);
            }
            for (const auto& [place, found] : shades) EXPECT_EQ(found.size(), 1u) << place.first << " " << place.second;
            EXPECT_TRUE(all.contains(PackColor(colors.cliff)));
            EXPECT_TRUE(all.contains(PackColor({1, 1, 1, 1})));
        }
    }
}

}  // namespace
}  // namespace Kite
