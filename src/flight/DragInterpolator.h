#pragma once

#include <string>

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

/// What a body sets against the air from one side.
struct DragProjection {
    float Coefficient = 0;
    float Surface = 0;  // m²

    DragProjection operator*(float factor) const { return {Coefficient * factor, Surface * factor}; }
    DragProjection operator+(const DragProjection& other) const {
        return {Coefficient + other.Coefficient, Surface + other.Surface};
    }
    std::string ToString() const;

    static void Describe(Type<DragProjection>& type);
};

/// The drag of an aircraft from each side, blended for all directions between.
class DragInterpolator {
public:
    DragInterpolator() = default;
    /// A slender body: least drag from the front, most from above and below.
    DragInterpolator(float surface, float frontDrag);

    /// For air that moves past the aircraft in this direction, in the aircraft's axes.
    DragProjection GetProjection(const Vector3& airDirecion) const;

    static void Describe(Type<DragInterpolator>& type);

private:
    DragProjection _top, _bottom, _left, _right, _front, _back;
};

}  // namespace Corvane::Aldrix
