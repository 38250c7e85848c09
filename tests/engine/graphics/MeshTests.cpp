#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <tuple>

#include <glm/ext/matrix_transform.hpp>

#include "engine/graphics/MeshBuilder.h"

namespace Kite {
namespace {

using Corner = std::tuple<int, int, int>;

Corner RoundCorner(const Vector3& p) {
    return {int(std::lround(p.x * 1000)), int(std::lround(p.y * 1000)), int(std::lround(p.z * 1000))};
}

/// Each edge is passed once in each direction, so nothing is open, and the
/// triangles enclose a positive volume, so they face outwards.
void ExpectClosedAndOutwards(const Mesh& mesh, const char* name) {
    std::map<std::pair<Corner, Corner>, int> edges;
    float volume = 0;
    for (std::size_t i = 0; i < mesh.Indices().size(); i += 3) {
        const MeshVertex* corners[3];
        for (std::size_t k = 0; k < 3; ++k) corners[k] = &mesh.Vertices()[mesh.Indices()[i + k]];
        Vector3 a = corners[0]->position, b = corners[1]->position, c = corners[2]->position;
        volume += Dot(a, Cross(b, c)) / 6;
        EXPECT_GT(Dot(Normalize(Cross(b - a, c - a)), corners[0]->normal), 0.99f) << name;
        for (int k = 0; k < 3; ++k) {
            ++edges[{RoundCorner(corners[k]->position), RoundCorner(corners[(k + 1) % 3]->position)}];
        }
    }
    EXPECT_GT(volume, 0) << name;
    int open = 0;
    for (auto& [edge, count] : edges) {
        auto opposite = edges.find({edge.second, edge.first});
        if (opposite == edges.end() || opposite->second != count) ++open;
    }
    EXPECT_EQ(open, 0) << name;
}

struct ShapeCase {
    const char* name;
    std::function<void(MeshBuilder&)> build;
    Vector3 size;
};

TEST(MeshBuilder, ShapesAreClosedFaceOutwardsAndHaveTheirSize) {
    const Surface grey;
    const Vector2 profile[] = {{-2, 0}, {0, 1}, {3, 0.5f}};
    const MeshBuilder::Section hull[] = {{-3, 1, 2, 0, 0.5f}, {0, 2, 2, 0.5f, 1}, {4, 0.1f, 0.1f, 0, 0}};
    const Vector2 outline[] = {{-1, -1}, {-1, 1}, {2, 1}, {2, -1}};
    const ShapeCase cases[] = {
        {"box", [&](MeshBuilder& b) { b.Box({1, 2, 3}, grey); }, {1, 2, 3}},
        {"roof", [&](MeshBuilder& b) { b.Block({4, 2, 6}, {0, 1}, grey); }, {4, 2, 6}},
        {"sphere", [&](MeshBuilder& b) { b.Sphere(2, 12, grey); }, {3.86f, 3.86f, 4}},
        {"revolved", [&](MeshBuilder& b) { b.Revolve(profile, 8, grey); }, {1.85f, 1.85f, 5}},
        {"hull", [&](MeshBuilder& b) { b.Loft(hull, 12, grey); }, {1.98f, 2.48f, 7}},
        {"wing", [&](MeshBuilder& b) { b.Wing({5, 3, 1, 2.5f, 0.4f, 0.1f}, grey); }, {5, 0.6f, 3.5f}},
        {"plate", [&](MeshBuilder& b) { b.Plate(outline, 0.5f, grey); }, {3, 0.5f, 2}},
    };
    for (const ShapeCase& c : cases) {
        MeshBuilder builder;
        c.build(builder);
        auto mesh = builder.Build();
        ExpectClosedAndOutwards(*mesh, c.name);
        EXPECT_LT(Distance(mesh->Box().Size(), c.size), 0.12f)
            << c.name << ": " << mesh->Box().Size().x << " " << mesh->Box().Size().y << " " << mesh->Box().Size().z;

        builder.Place(glm::scale(Matrix4(1), Vector3(-1, 2, 1)));  // the mirror image faces outwards, too
        c.build(builder);
        ExpectClosedAndOutwards(*builder.Build(), c.name);

        Mesh joined;
        joined.Append(*mesh, glm::scale(glm::translate(Matrix4(1), Vector3(9, 0, 0)), Vector3(1, 1, -1)));
        ExpectClosedAndOutwards(joined, c.name);
    }
}

}  // namespace
}  // namespace Kite
