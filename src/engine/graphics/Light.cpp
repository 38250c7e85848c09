#include "engine/graphics/Light.h"

namespace Kite {

void Light::Show(Frame& frame) {
    if (kind == Kind::Sun) {
        frame.surroundings.sunWay = Object().Forward();
        frame.surroundings.sunColor = color;
        frame.surroundings.sunIntensity = intensity;
    } else if (intensity > 0) {
        frame.lights.push_back({Object().Position(), range, color, intensity});
    }
}

void Light::Describe(Type<Light>& type) {
    type.Fields<&Light::kind, &Light::color, &Light::intensity, &Light::range>();
}

}  // namespace Kite
