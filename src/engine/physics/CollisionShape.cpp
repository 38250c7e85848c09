#include "engine/physics/CollisionShape.h"

#include <algorithm>

#include "engine/base/Errors.h"
#include "engine/physics/Bullet.h"

#include <BulletCollision/CollisionShapes/btHeightfieldTerrainShape.h>
#include <BulletCollision/CollisionShapes/btScaledBvhTriangleMeshShape.h>

namespace Kite {

namespace {

constexpr float ThinnestForm = 0.001f;
constexpr float HullMargin = 0.01f;

Vector3 PositiveSize(const Vector3& size) {
    return glm::max(glm::abs(size), Vector3(ThinnestForm));
}

class BoxForm : public CollisionShape {
public:
    explicit BoxForm(const Vector3& size) : _size(size) {}
    std::unique_ptr<btCollisionShape> Build(const Vector3& scale, bool) const override {
        return std::make_unique<btBoxShape>(ToBullet(PositiveSize(_size * scale) * 0.5f));
    }

private:
    Vector3 _size;
};

class SphereForm : public CollisionShape {
public:
    explicit SphereForm(float radius) : _radius(radius) {}
    std::unique_ptr<btCollisionShape> Build(const Vector3& scale, bool) const override {
        const Vector3 size = PositiveSize(scale);
        return std::make_unique<btSphereShape>(std::max(_radius * std::max({size.x, size.y, size.z}), ThinnestForm));
    }

private:
    float _radius;
};

class CapsuleForm : public CollisionShape {
public:
    CapsuleForm(float radius, float height, int axis) : _radius(radius), _height(height), _axis(axis) {}
    std::unique_ptr<btCollisionShape> Build(const Vector3& scale, bool) const override {
        const Vector3 size = PositiveSize(scale);
        const float across = std::max(size[(_axis + 1) % 3], size[(_axis + 2) % 3]);
        const float radius = std::max(_radius * across, ThinnestForm);
        const float middle = std::max(_height * size[_axis] - 2 * radius, 0.0f);
        if (_axis == 0) return std::make_unique<btCapsuleShapeX>(radius, middle);
        if (_axis == 2) return std::make_unique<btCapsuleShapeZ>(radius, middle);
        return std::make_unique<btCapsuleShape>(radius, middle);
    }

private:
    float _radius, _height;
    int _axis;
};

/// The points that lie furthest out in one of many directions, spread evenly over a sphere.
std::vector<btVector3> FindHullCorners(const std::vector<Vector3>& points) {
    constexpr int Directions = 128;
    constexpr float GoldenAngle = 2.3999632f;
    std::vector<std::size_t> chosen;
    for (int i = 0; i < Directions && !points.empty(); i++) {
        const float y = 1 - 2 * (float(i) + 0.5f) / Directions, around = GoldenAngle * float(i);
        const float level = std::sqrt(1 - y * y);
        const Vector3 direction(level * std::cos(around), y, level * std::sin(around));
        const auto furthest = std::max_element(points.begin(), points.end(), [&](const Vector3& a, const Vector3& b) {
            return Dot(a, direction) < Dot(b, direction);
        });
        chosen.push_back(std::size_t(furthest - points.begin()));
    }
    std::sort(chosen.begin(), chosen.end());
    chosen.erase(std::unique(chosen.begin(), chosen.end()), chosen.end());
    std::vector<btVector3> corners;
    for (std::size_t index : chosen) corners.push_back(ToBullet(points[index]));
    return corners;
}

std::unique_ptr<btCollisionShape> BuildHull(const std::vector<btVector3>& corners, const Vector3& scale) {
    auto hull = std::make_unique<btConvexHullShape>(&corners.front().x(), int(corners.size()), int(sizeof(btVector3)));
    hull->setLocalScaling(ToBullet(scale));
    hull->setMargin(HullMargin);
    return hull;
}

class HullForm : public CollisionShape {
public:
    explicit HullForm(const std::vector<Vector3>& points) : _corners(FindHullCorners(points)) {}
    std::unique_ptr<btCollisionShape> Build(const Vector3& scale, bool) const override {
        return BuildHull(_corners, scale);
    }

private:
    std::vector<btVector3> _corners;
};

class TriangleForm : public CollisionShape {
public:
    TriangleForm(std::vector<Vector3> corners, std::vector<std::uint32_t> indices)
        : _corners(std::move(corners)), _indices(std::move(indices)), _hull(FindHullCorners(_corners)) {
        btIndexedMesh mesh;
        mesh.m_numTriangles = int(_indices.size() / 3);
        mesh.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(_indices.data());
        mesh.m_triangleIndexStride = 3 * sizeof(std::uint32_t);
        mesh.m_numVertices = int(_corners.size());
        mesh.m_vertexBase = reinterpret_cast<const unsigned char*>(_corners.data());
        mesh.m_vertexStride = sizeof(Vector3);
        mesh.m_vertexType = PHY_FLOAT;
        _array.addIndexedMesh(mesh, PHY_INTEGER);
        _mesh = std::make_unique<btBvhTriangleMeshShape>(&_array, true);
    }
    std::unique_ptr<btCollisionShape> Build(const Vector3& scale, bool isForBody) const override {
        if (isForBody) return BuildHull(_hull, scale);
        return std::make_unique<btScaledBvhTriangleMeshShape>(_mesh.get(), ToBullet(scale));
    }

private:
    std::vector<Vector3> _corners;
    std::vector<std::uint32_t> _indices;
    std::vector<btVector3> _hull;
    btTriangleIndexVertexArray _array;
    std::unique_ptr<btBvhTriangleMeshShape> _mesh;  // shared by the colliders, each in its own size
};

class HeightForm : public CollisionShape {
public:
    HeightForm(int columns, int rows, std::vector<float> heights, const Vector2& size)
        : _columns(columns), _rows(rows), _heights(std::move(heights)), _size(size) {
        const auto [lowest, highest] = std::minmax_element(_heights.begin(), _heights.end());
        _lowest = *lowest;
        _highest = *highest;
    }
    std::unique_ptr<btCollisionShape> Build(const Vector3&, bool) const override {
        constexpr int UpAxis = 1, CellsInBlock = 8;
        auto land = std::make_unique<btHeightfieldTerrainShape>(_columns, _rows, _heights.data(), _lowest, _highest,
                                                                UpAxis, true);
        land->setLocalScaling({_size.x / float(_columns - 1), 1, _size.y / float(_rows - 1)});
        land->buildAccelerator(CellsInBlock);
        return land;
    }
    Vector3 Offset() const override { return {0, (_lowest + _highest) / 2, 0}; }

private:
    int _columns, _rows;
    std::vector<float> _heights;
    Vector2 _size;
    float _lowest, _highest;
};

}  // namespace

CollisionShape::Shared CollisionShape::Box(const Vector3& size) {
    return std::make_shared<BoxForm>(size);
}

CollisionShape::Shared CollisionShape::Sphere(float radius) {
    return std::make_shared<SphereForm>(radius);
}

CollisionShape::Shared CollisionShape::Capsule(float radius, float height, int axis) {
    return std::make_shared<CapsuleForm>(radius, height, std::clamp(axis, 0, 2));
}

CollisionShape::Shared CollisionShape::Hull(const std::vector<Vector3>& points) {
    if (points.empty()) throw ArgumentError("A hull needs points");
    return std::make_shared<HullForm>(points);
}

CollisionShape::Shared CollisionShape::Triangles(std::vector<Vector3> corners, std::vector<std::uint32_t> indices) {
    const bool isSound =
        std::all_of(indices.begin(), indices.end(), [&](auto index) { return index < corners.size(); });
    if (!isSound || indices.size() < 3 || indices.size() % 3 != 0) throw ArgumentError("These are no triangles");
    return std::make_shared<TriangleForm>(std::move(corners), std::move(indices));
}

CollisionShape::Shared CollisionShape::HeightField(int columns, int rows, std::vector<float> heights,
                                                   const Vector2& size) {
    if (columns < 2 || rows < 2 || heights.size() != std::size_t(columns) * std::size_t(rows)) {
        throw ArgumentError("The heights don't fill the land's grid");
    }
    return std::make_shared<HeightForm>(columns, rows, std::move(heights), size);
}

}  // namespace Kite
