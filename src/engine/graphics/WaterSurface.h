#pragma once

#include "engine/graphics/Graphics.h"

namespace Kite {

/// Water at its object's height, out to the horizon.
class WaterSurface : public VisibleComponent, public WaterLook {
public:
    using Base = VisibleComponent;
    void Show(Frame& frame) override;
    static void Describe(Type<WaterSurface>& type);
};

}  // namespace Kite
