#pragma once

#include <algorithm>

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/base/Math.h"

namespace Kite {

/// The upright box around a thing.
struct Bounds {
    Vector3 center{0};
    Vector3 extents{0};  // half of the size

    static Bounds Between(const Vector3& lowest, const Vector3& highest) {
        return {(lowest + highest) * 0.5f, (highest - lowest) * 0.5f};
    }

    Vector3 Size() const { return extents * 2.0f; }
    Vector3 Lowest() const { return center - extents; }
    Vector3 Highest() const { return center + extents; }
    float Radius() const { return glm::length(extents); }

    Bounds Including(const Bounds& other) const {
        return Between(glm::min(Lowest(), other.Lowest()), glm::max(Highest(), other.Highest()));
    }

    /// The box around this box once it is moved and turned.
    Bounds Transformed(const Matrix4& pose) const {
        Vector3 turned(0);
        for (int axis = 0; axis < 3; ++axis) turned += glm::abs(Vector3(pose[axis])) * extents[axis];
        return {Vector3(pose * Vector4(center, 1)), turned};
    }
};

}  // namespace Kite
