#include "engine/graphics/LightRing.h"

#include <cmath>

#include "engine/graphics/Colors.h"

namespace Kite {

void LightRing::Show(Frame& frame) {
    constexpr std::uint32_t Corners = 48;
    const std::uint32_t rgba = PackColor(color);
    const Matrix4& pose = Object().ToWorld();
    frame.ribbons.push_back(
        {std::uint32_t(frame.ribbonPoints.size()), Corners + 1, false, std::uint8_t(Object().Layer()), thinnest});
    for (std::uint32_t i = 0; i <= Corners; ++i) {
        const float angle = 2 * Pi * float(i) / Corners;
        const Vector4 place(std::cos(angle) * radius, std::sin(angle) * radius, 0, 1);
        frame.ribbonPoints.push_back({Vector3(pose * place), width, rgba});
    }
}

void LightRing::Describe(Type<LightRing>& type) {
    type.Fields<&LightRing::color, &LightRing::radius, &LightRing::width, &LightRing::thinnest>();
}

}  // namespace Kite
