#include "engine/physics/MeshCollider.h"

#include <gtest/gtest.h>

#include "engine/graphics/HeightMap.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshBuilder.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/TerrainCollider.h"
#include "tests/TestWorld.h"

namespace Kite {
namespace {

/// Two towers on a common mesh: between them there is air.
std::shared_ptr<Mesh> TwoTowers() {
    MeshBuilder builder;
    builder.Place(Vector3(-10, 0, 0)).Box({4, 40, 4}, {});
    builder.Place(Vector3(10, 0, 0)).Box({4, 40, 4}, {});
    return builder.Build();
}

class Model : public Component, public IMeshSource {
public:
    std::shared_ptr<const Mesh> GetMesh() const override { return TwoTowers(); }
};

TEST(MeshColliders, AreAsHollowAsTheirMeshUnlessConvex) {
    TestWorld world;
    SceneObject& building = world.Create("Building");
    building.Add<Model>();  // nobody needs to hand over its mesh
    auto& collider = building.Add<MeshCollider>();
    const auto height = [](float x) {
        const RayHit hit = Physics::Raycast({x, 100, 0}, -Axis::Up, 1000);
        return hit ? hit.point.y : -1;
    };
    EXPECT_NEAR(height(10), 20, 0.05f);
    EXPECT_EQ(height(0), -1);
    building.SetLocalScale({1, 2, 1});
    EXPECT_NEAR(height(10), 40, 0.05f);

    collider.SetConvex(true);
    EXPECT_NEAR(height(0), 40, 0.05f);
    collider.SetConvex(false);
    EXPECT_EQ(height(0), -1);
    building.Add<RigidBody>();  // what moves is always convex
    EXPECT_NEAR(height(0), 40, 0.05f);
}

TEST(MeshColliders, LandIsSolidWhereItIsDrawn) {
    TestWorld world;
    const auto land = HeightMap::FromFunction(
        65, 33, {6400, 1600}, [](float x, float z) { return 200 * std::sin(x * 0.004f) * std::cos(z * 0.006f); });
    world.Create("Land").Add<TerrainCollider>().SetHeights(land);
    for (float x = -3150; x < 3200; x += 97) {
        for (float z = -790; z < 800; z += 61) {
            const RayHit hit = Physics::Raycast({x, 9000, z}, -Axis::Up, 100000);
            EXPECT_NEAR(hit.point.y, land->HeightAt(x, z), 0.05f) << x << ' ' << z;
        }
    }
}

}  // namespace
}  // namespace Kite
