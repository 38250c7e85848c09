#pragma once

#include <vector>

#include "engine/base/Math.h"

namespace Kite {

/// A smooth path through points, open or closed to a ring. Positions on it are given by the share of its length,
/// so what moves evenly from 0 to 1 also moves evenly through space.
class Spline {
public:
    Spline() = default;
    explicit Spline(std::vector<Vector3> points, bool isClosed = false);

    /// An open path ends at 0 and 1, a closed one goes round and round. Without points, the origin.
    Vector3 PointAt(float t) const;
    /// Where the path leads from there, of length 1; forward if it leads nowhere.
    Vector3 DirectionAt(float t) const;
    /// Where it comes nearest to that point.
    float NearestTo(const Vector3& point) const;
    float Length() const { return _lengths.empty() ? 0 : _lengths.back(); }

    const std::vector<Vector3>& Points() const { return _points; }

private:
    struct Place {
        int segment;
        float t;  // within the segment
    };
    Place Find(float t) const;
    const Vector3& Corner(int index) const;
    Vector3 PointIn(const Place& place) const;
    Vector3 SlopeIn(const Place& place) const;

    std::vector<Vector3> _points;
    std::vector<Vector3> _slopes;  // at the points
    std::vector<float> _lengths;   // from the start to the end of each of the short pieces that a segment is cut into
    bool _isClosed = false;
};

}  // namespace Kite
