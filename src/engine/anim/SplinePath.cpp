/*
 * Builds the curve from the points when it is first asked for and keeps it, so later changes to
 * the points wouldn't show.
 */
#include "engine/anim/SplinePath.h"

namespace Kite {

const Spline& SplinePath::Shape() const {
    if (!_shape) _shape.emplace(_points, _isClosed);
    return *_shape;
}

void SplinePath::Describe(Type<SplinePath>& type) {
    type.Fields<&SplinePath::_points, &SplinePath::_isClosed>();
}

}  // namespace Kite
