#include "engine/ui/Ease.h"

#include <cmath>

#include "engine/base/Math.h"

namespace Kite {

float Eased(Ease ease, float t) {
    if (!(t > 0)) return 0;
    if (t >= 1) return 1;
    float rest = 1 - t;
    // clang-format off
    switch (ease) {
        case Ease::Linear: return t;
        case Ease::InSine: return 1 - std::cos(t * Pi / 2);
        case Ease::OutSine: return std::sin(t * Pi / 2);
        case Ease::InOutSine: return (1 - std::cos(t * Pi)) / 2;
        case Ease::InQuad: return t * t;
        case Ease::OutQuad: return 1 - rest * rest;
        case Ease::InOutQuad: return t < 0.5f ? 2 * t * t : 1 - 2 * rest * rest;
        case Ease::InCubic: return t * t * t;
        case Ease::OutCubic: return 1 - rest * rest * rest;
        case Ease::InOutCubic: return t < 0.5f ? 4 * t * t * t : 1 - 4 * rest * rest * rest;
        case Ease::OutBack: {
            constexpr float Beyond = 1.70158f;  // a tenth
            return 1 - rest * rest * ((Beyond + 1) * rest - Beyond);
        }
    }
    // clang-format on
    return t;
}

}  // namespace Kite
