#include "engine/base/Noise.h"

#include <cstdint>

#include "engine/base/Math.h"

namespace Kite {

/// The noise's slope at a grid point, dotted with the way from there. None of the eight slopes lies along an axis,
/// so the noise also changes along a line of grid points.
static float NoiseCorner(std::int32_t column, std::int32_t row, float dx, float dy) {
    constexpr float Long = 0.92387953f, Short = 0.38268343f;
    std::uint32_t hash = std::uint32_t(column) * 0x9E3779B1u ^ std::uint32_t(row) * 0x85EBCA77u;
    hash ^= hash >> 15;
    hash *= 0x2C1B3C6Du;
    hash ^= hash >> 13;
    hash *= 0x297A2D39u;
    hash ^= hash >> 16;
    const float x = hash & 1 ? dx : -dx;
    const float y = hash & 2 ? dy : -dy;
    return hash & 4 ? x * Long + y * Short : x * Short + y * Long;
}

static float NoiseFade(float t) {
    return t * t * t * (t * (t * 6 - 15) + 10);
}

float Noise(float x, float y) {
    constexpr float NoFractionsFromHere = 1 << 23;
    if (!(std::fabs(x) < NoFractionsFromHere && std::fabs(y) < NoFractionsFromHere)) return 0.5f;
    const float left = std::floor(x), low = std::floor(y);
    const auto column = std::int32_t(left), row = std::int32_t(low);
    const float dx = x - left, dy = y - low;
    const float across = NoiseFade(dx), up = NoiseFade(dy);

    const float below = std::lerp(NoiseCorner(column, row, dx, dy), NoiseCorner(column + 1, row, dx - 1, dy), across);
    const float above =
        std::lerp(NoiseCorner(column, row + 1, dx, dy - 1), NoiseCorner(column + 1, row + 1, dx - 1, dy - 1), across);
    constexpr float HalfOverHighest = 0.70710678f;
    return Clamp01(0.5f + HalfOverHighest * std::lerp(below, above, up));
}

}  // namespace Kite
