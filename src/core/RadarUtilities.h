#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Utilities {

/// Which aircraft a radar sees: it reaches furthest ahead, less to the sides, and little behind.
namespace RadarUtilities {

inline constexpr float MAX_TEAMMATES_CONNECTION_DISTANCE = 6000;  // metres
inline constexpr float CALIBRATING_CONST = 100;                   // metres for each unit of power times visibility

// How far it reaches in each direction, as a share of its reach straight ahead.
inline constexpr float TOP_MODIFIER = 0.7f;
inline constexpr float BOTTOM_MODIFIER = 0.5f;
inline constexpr float SIDE_MODIFIER = 0.7f;
inline constexpr float BACKWARD_MODIFIER = 0.3f;

inline float MaxDistance(float power, float visibility) {
    return power * visibility * CALIBRATING_CONST;
}
inline float Distance(const SceneObject& player, const SceneObject& enemy) {
    return Kite::Distance(player.Position(), enemy.Position());
}
/// As seen from the player's seat: x to the right, y up, z ahead.
Vector3 RelativePosition(const SceneObject& player, const SceneObject& enemy);
/// `distance` is the reach straight ahead.
bool InRange(const Vector3& direction, float distance);
inline bool InRange(float current, float max) {
    return std::fabs(current) <= max;
}

/// For the aircraft's radar components, which have a power and a visibility.
template <class Radar>
bool IsVisible(const Radar& player, const Radar& enemy) {
    return InRange(RelativePosition(player.Object(), enemy.Object()), MaxDistance(player.Power(), enemy.Visibility()));
}

}  // namespace RadarUtilities

}  // namespace Corvane::Falvora::Utilities
