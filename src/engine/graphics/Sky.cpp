#include "engine/graphics/Sky.h"

namespace Kite {

void Sky::OnCreate() {
    Graphics::Of(GetWorld()).surroundings = *this;
}

void Sky::OnDestroy() {
    Graphics::Of(GetWorld()).surroundings = {};
}

void Sky::Describe(Type<Sky>& type) {
    type.Fields<&Sky::sunWay, &Sky::sunColor, &Sky::sunIntensity, &Sky::skyLight, &Sky::groundLight,
                &Sky::ambientIntensity>();
    type.Fields<&Sky::hasSky, &Sky::zenith, &Sky::horizon, &Sky::cloudColor, &Sky::clouds, &Sky::cloudSpeed>();
    type.Fields<&Sky::fogMode, &Sky::fogColor, &Sky::fogDensity, &Sky::fogStart, &Sky::fogEnd>();
}

}  // namespace Kite
