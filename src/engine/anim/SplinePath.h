#pragma once

#include <optional>
#include <vector>

#include "engine/base/Spline.h"
#include "engine/scene/Component.h"

namespace Kite {

/// A smooth path that is written in a file, in the axes of its object:
///
///     <SplinePath points="0 0 0, 100 0 50, 0 0 100" isClosed="true"/>
class SplinePath : public Component {
public:
    /// In the world, by the share of its length. An open path ends at 0 and 1, a closed one goes round and round.
    Vector3 PointAt(float t) const { return Object().PointToWorld(Shape().PointAt(t)); }
    Vector3 DirectionAt(float t) const { return Object().Rotation() * Shape().DirectionAt(t); }
    /// Where it comes nearest to that point of the world.
    float NearestTo(const Vector3& point) const { return Shape().NearestTo(Object().PointToLocal(point)); }

    static void Describe(Type<SplinePath>& type);

private:
    const Spline& Shape() const;

    std::vector<Vector3> _points;
    bool _isClosed = false;
    mutable std::optional<Spline> _shape;  // made when first needed
};

}  // namespace Kite
