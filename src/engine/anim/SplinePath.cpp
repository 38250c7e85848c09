#include "engine/anim/SplinePath.h"

namespace Kite {

const Spline& SplinePath::Shape() const {
    if (!_shape) _shape.emplace(_points, _isClosed);
    return *_shape;
}

void SplinePath::Describe(Type<SplinePath>& type) {
    type.Field<&SplinePath::_points>("points");
    type.Field<&SplinePath::_isClosed>("isClosed");
}

}  // namespace Kite
