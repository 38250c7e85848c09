#pragma once

#include "engine/graphics/Graphics.h"

namespace Kite {

/// A lamp, or the sun: then its object's forward axis is the way of the light.
class Light : public VisibleComponent {
public:
    using Base = VisibleComponent;
    enum class Kind { Point, Sun };

    Kind kind = Kind::Point;
    Color color;
    float intensity = 1;
    float range = 10;  // metres

    void Show(Frame& frame) override;
    static void Describe(Type<Light>& type);
};

}  // namespace Kite
