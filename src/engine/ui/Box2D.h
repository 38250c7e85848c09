#pragma once

#include "engine/base/Math.h"

namespace Kite {

/// An upright rectangle, y up.
struct Box2D {
    Vector2 min{0}, max{0};

    Vector2 Size() const { return max - min; }
    Vector2 Center() const { return (min + max) * 0.5f; }
    float Width() const { return max.x - min.x; }
    float Height() const { return max.y - min.y; }
    bool Contains(Vector2 point) const {
        return point.x >= min.x && point.x < max.x && point.y >= min.y && point.y < max.y;
    }
    Box2D Shrunk(float by) const { return {min + Vector2(by), max - Vector2(by)}; }
    bool operator==(const Box2D&) const = default;
};

}  // namespace Kite
