/*
 * Lays a smooth curve through points and addresses it by the share of its length. The constructor
 * drops repeated points, gives each remaining one a slope, and only then can measure the curve in
 * short straight pieces. `Find` searches their running lengths to turn a share into a segment and
 * a place in it, where the cubic is evaluated. With fewer than two distinct points there are no
 * lengths, and `Find` must not be called.
 */
#include "engine/base/Spline.h"

#include <limits>

namespace Kite {

namespace {
constexpr int PiecesInSegment = 128;
}

Spline::Spline(std::vector<Vector3> points, bool isClosed) : _isClosed(isClosed) {
    for (const Vector3& point : points) {
        // Two points in one place would have no direction between them.
        if (_points.empty() || !Kite::NearlyEqual(_points.back(), point)) _points.push_back(point);
    }
    // A closed path joins its ends by itself, so a repeated first point would add a segment
    // without length.
    if (_isClosed && _points.size() > 1 && Kite::NearlyEqual(_points.front(), _points.back())) _points.pop_back();
    if (_points.size() < 2) return;
    // Closed over two points, `before` and `after` would cancel out and leave both slopes zero.
    if (_points.size() == 2) _isClosed = false;

    // Each point's slope leans towards its nearer neighbour, so that the path makes no loops and overshoots little.
    const int count = int(_points.size());
    for (int i = 0; i < count; i++) {
        const bool isFirst = !_isClosed && i == 0, isLast = !_isClosed && i == count - 1;
        const Vector3 before = isFirst ? ZeroVector : Corner(i) - Corner(i - 1);
        const Vector3 after = isLast ? ZeroVector : Corner(i + 1) - Corner(i);
        const float a = Kite::Length(before), b = Kite::Length(after);
        if (isFirst) {
            _slopes.push_back(after / b);
        } else if (isLast) {
            _slopes.push_back(before / a);
        } else {
            // With 1 to the point before and 3 to the one after, the slope is 3/4 of the direction
            // before plus 1/4 of the direction after.
            _slopes.push_back((before * (b / a) + after * (a / b)) / (a + b));
        }
    }

    const int segments = _isClosed ? count : count - 1;
    float length = 0;
    Vector3 last = _points.front();
    for (int piece = 1; piece <= segments * PiecesInSegment; piece++) {
        // `piece` counts ends of pieces: 128 is the end of segment 0, 129 the first step into
        // segment 1.
        const int segment = (piece - 1) / PiecesInSegment;
        const Vector3 next = PointIn({segment, float(piece - segment * PiecesInSegment) / PiecesInSegment});
        length += Distance(last, next);
        _lengths.push_back(length);
        last = next;
    }
}

const Vector3& Spline::Corner(int index) const {
    const int count = int(_points.size());
    // Adding `count` makes -1 the last point, as a closed path needs.
    return _points[std::size_t((index + count) % count)];
}

Spline::Place Spline::Find(float t) const {
    if (!std::isfinite(t)) t = 0;
    const float way = (_isClosed ? Repeat(t, 1) : Clamp01(t)) * Length();
    // If rounding puts `way` beyond the last length, the last piece is taken.
    const auto piece = std::min(std::lower_bound(_lengths.begin(), _lengths.end(), way), _lengths.end() - 1);
    const int index = int(piece - _lengths.begin());
    const float from = index == 0 ? 0 : *(piece - 1);
    // Halfway through piece 130 this is 2.5, so the place is 2.5 / 128 of segment 1.
    const float within = float(index % PiecesInSegment) + InverseLerp(from, *piece, way);
    return {index / PiecesInSegment, within / PiecesInSegment};
}

Vector3 Spline::PointIn(const Place& place) const {
    const Vector3 &from = Corner(place.segment), &to = Corner(place.segment + 1);
    const float length = Distance(from, to), t = place.t, rest = 1 - t;
    const Vector3 &out = _slopes[std::size_t(place.segment)],
                  &in = _slopes[std::size_t(place.segment + 1) % _slopes.size()];
    // A cubic Hermite curve. Neighbouring segments share a slope, so scaling it by each one's own
    // distance keeps the direction steady across the point.
    return (1 + 2 * t) * rest * rest * from + t * t * (3 - 2 * t) * to + length * t * rest * (rest * out - t * in);
}

Vector3 Spline::SlopeIn(const Place& place) const {
    const Vector3 &from = Corner(place.segment), &to = Corner(place.segment + 1);
    const float length = Distance(from, to), t = place.t;
    const Vector3 &out = _slopes[std::size_t(place.segment)],
                  &in = _slopes[std::size_t(place.segment + 1) % _slopes.size()];
    // The derivative of `PointIn` by t; the two must change together.
    return 6 * t * (1 - t) * (to - from) + length * ((1 - t) * (1 - 3 * t) * out + t * (3 * t - 2) * in);
}

Vector3 Spline::PointAt(float t) const {
    if (_lengths.empty()) return _points.empty() ? ZeroVector : _points.front();
    return PointIn(Find(t));
}

float Spline::NearestTo(const Vector3& point) const {
    float nearest = 0, leastDistance = std::numeric_limits<float>::max(), length = 0;
    Vector3 from = PointAt(0);
    for (std::size_t piece = 0; piece < _lengths.size(); ++piece) {
        const int index = int(piece);
        const Vector3 to = PointIn({index / PiecesInSegment, float(index % PiecesInSegment + 1) / PiecesInSegment});
        const Vector3 way = to - from;
        // Drops the point onto the straight piece and holds the foot between its ends; the minimum
        // avoids dividing by zero.
        const float within = Clamp01(Dot(point - from, way) / std::max(LengthSquared(way), 1e-12f));
        const float distance = LengthSquared(from + within * way - point);
        // Of equally near places the first one wins.
        if (distance < leastDistance) {
            leastDistance = distance;
            nearest = Lerp(length, _lengths[piece], within) / Length();
        }
        from = to;
        length = _lengths[piece];
    }
    return nearest;
}

Vector3 Spline::DirectionAt(float t) const {
    if (_lengths.empty()) return Axis::Forward;
    const Vector3 direction = Normalize(SlopeIn(Find(t)));
    return direction == ZeroVector ? Axis::Forward : direction;
}

}  // namespace Kite
