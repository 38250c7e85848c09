#pragma once

#include <glm/ext/matrix_float4x4.hpp>
#include <glm/ext/quaternion_float.hpp>
#include <glm/ext/vector_float2.hpp>
#include <glm/ext/vector_float3.hpp>
#include <glm/ext/vector_float4.hpp>

namespace Kite {

/// Left-handed axes: x to the right, y up, z forward. Metres, seconds, kilograms.
/// Angles are radians unless a name says degrees. Quaternions are (w, x, y, z) when constructed.
using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix4 = glm::mat4;

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float DegreesPerRadian = 180.0f / Pi;

/// Components from 0 to 1; colours are authored in sRGB.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
};

}  // namespace Kite
