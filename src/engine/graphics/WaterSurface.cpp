#include "engine/graphics/WaterSurface.h"

namespace Kite {

void WaterSurface::Show(Frame& frame) {
    frame.waters.push_back({*this, Object().Position().y, Object().Layer()});
}

void WaterSurface::Describe(Type<WaterSurface>& type) {
    type.Fields<&WaterSurface::shallow, &WaterSurface::deep, &WaterSurface::waves, &WaterSurface::clearness>();
}

}  // namespace Kite
