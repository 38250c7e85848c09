#include "flight/DragInterpolator.h"

#include "engine/base/Text.h"

namespace Corvane::Aldrix {

std::string DragProjection::ToString() const {
    return "Drag (" + FixedText(Coefficient, 2) + " : " + FixedText(Surface, 2) + ")";
}

void DragProjection::Describe(Type<DragProjection>& type) {
    type.Fields<&DragProjection::Coefficient, &DragProjection::Surface>();
}

void DragInterpolator::Describe(Type<DragInterpolator>& type) {
    type.Fields<&DragInterpolator::_top, &DragInterpolator::_bottom, &DragInterpolator::_left,
                &DragInterpolator::_right, &DragInterpolator::_front, &DragInterpolator::_back>();
}

DragInterpolator::DragInterpolator(float surface, float frontDrag)
    : _top{10 * frontDrag, surface},
      _bottom{10 * frontDrag, surface},
      _left{5 * frontDrag, surface},
      _right{5 * frontDrag, surface},
      _front{frontDrag, surface},
      _back{2 * frontDrag, surface} {}

DragProjection DragInterpolator::GetProjection(const Vector3& airDirecion) const {
    const Vector3 travel = -airDirecion;
    return (travel.x > 0 ? _right : _left) * std::fabs(travel.x) +
           (travel.y > 0 ? _top : _bottom) * std::fabs(travel.y) +
           (travel.z > 0 ? _front : _back) * std::fabs(travel.z);
}

}  // namespace Corvane::Aldrix
