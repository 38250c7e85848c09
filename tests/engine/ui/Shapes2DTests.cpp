#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "engine/ui/Shapes2D.h"

namespace Kite {

static float DrawnArea(const DrawList2D& list) {
    float area = 0;
    for (std::size_t i = 0; i < list.indices.size(); i += 3) {
        Vector2 a = list.vertices[list.indices[i]].position;
        Vector2 ab = list.vertices[list.indices[i + 1]].position - a;
        Vector2 ac = list.vertices[list.indices[i + 2]].position - a;
        area += std::abs(ab.x * ac.y - ab.y * ac.x) / 2;
    }
    return area;
}

TEST(Shapes2D, AFilledPictureShowsItsShare) {
    Sprite sprite("bar", std::make_shared<Texture>(8, 8));
    constexpr float None = std::numeric_limits<float>::quiet_NaN();
    struct Case {
        FillWay way;
        float amount, share;
    };
    for (const Case& each : {Case{FillWay::Horizontal, 0.25f, 0.25f},
                             {FillWay::Vertical, 0.5f, 0.5f},
                             {FillWay::Radial, 0.25f, 0.25f},
                             {FillWay::Radial, 0.5f, 0.5f},
                             {FillWay::Radial, 1, 1},
                             {FillWay::Horizontal, 7, 1},
                             {FillWay::Radial, -1, 0},
                             {FillWay::Horizontal, None, 0}}) {
        for (int origin : {0, 1}) {
            DrawList2D list;
            Shapes2D(list).Filled({{10, 10}, {50, 30}}, &sprite, {each.way, each.amount, origin}, {}, Color{});
            EXPECT_NEAR(DrawnArea(list), 800 * each.share, 0.1f) << int(each.way) << " " << each.amount;
        }
    }

    // The left quarter of the box shows the left quarter of the texture, the upper half its upper rows.
    DrawList2D list;
    Shapes2D(list).Filled({{0, 0}, {40, 40}}, &sprite, {FillWay::Horizontal, 0.25f, 0}, {}, Color{});
    Shapes2D(list).Filled({{0, 0}, {40, 40}}, &sprite, {FillWay::Vertical, 0.5f, 1}, {}, Color{});
    for (const Vertex2D& vertex : list.vertices) {
        EXPECT_NEAR(vertex.uv.x, vertex.position.x / 40, 1e-5f);
        EXPECT_NEAR(vertex.uv.y, 1 - vertex.position.y / 40, 1e-5f);
    }
}

TEST(Shapes2D, SlicedCornersKeepTheirSizeUntilTheBoxIsTooSmall) {
    Sprite sprite("frame", std::make_shared<Texture>(30, 30), {10, 10, 10, 10});
    DrawList2D large, small;
    Shapes2D(large).Sliced({{0, 0}, {200, 100}}, sprite, Color{});
    EXPECT_EQ(large.vertices[5].position, Vector2(10, 10));
    EXPECT_EQ(large.vertices[10].position, Vector2(190, 90));
    EXPECT_NEAR(DrawnArea(large), 200 * 100, 0.1f);
    Shapes2D(small).Sliced({{0, 0}, {10, 10}}, sprite, Color{});
    EXPECT_NEAR(DrawnArea(small), 10 * 10, 0.1f);
}

TEST(Shapes2D, PlainAreasAndLettersGoAsOnePiece) {
    DrawList2D list;
    Shapes2D shapes(list);
    shapes.Panel({{0, 0}, {100, 50}}, {Color{}, Color{}, 8, 1, Color{}});
    shapes.Circle({20, 20}, {10, 10}, 2, Color{});
    shapes.Plain({{0, 0}, {5, 5}}, Color{});
    EXPECT_EQ(list.commands.size(), 1u);
    EXPECT_EQ(list.commands[0].indexCount, list.indices.size());
}

}  // namespace Kite
