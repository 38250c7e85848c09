#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"

class btCollisionShape;

namespace Kite {

/// The form of a collider, around its own origin. It never changes, so colliders may share it.
class CollisionShape {
public:
    using Shared = std::shared_ptr<const CollisionShape>;

    static Shared Box(const Vector3& size);
    static Shared Sphere(float radius);
    /// `height` from tip to tip; it lies along x, y or z (0, 1, 2).
    static Shared Capsule(float radius, float height, int axis = 1);
    /// The tight skin around the points. Of many points only those that matter are kept.
    static Shared Hull(const std::vector<Vector3>& points);
    /// Triangles that stand still or are moved by hand, clockwise as seen from outside. A body takes their hull.
    static Shared Triangles(std::vector<Vector3> corners, std::vector<std::uint32_t> indices);
    /// Land: `columns` heights along x times `rows` along z, row by row, over `size` metres. It isn't scaled.
    static Shared HeightField(int columns, int rows, std::vector<float> heights, const Vector2& size);

    virtual ~CollisionShape() = default;

    /// For the physics itself: the form in this size, for one collider.
    virtual std::unique_ptr<btCollisionShape> Build(const Vector3& scale, bool isForBody) const = 0;
    /// From the collider's origin to the centre of what `Build` gives.
    virtual Vector3 Offset() const { return ZeroVector; }
};

}  // namespace Kite
