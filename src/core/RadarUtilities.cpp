#include "core/RadarUtilities.h"

namespace Corvane::Falvora::Utilities {

Vector3 RadarUtilities::RelativePosition(const SceneObject& player, const SceneObject& enemy) {
    return player.DirectionToLocal(enemy.Position() - player.Position());
}

bool RadarUtilities::InRange(const Vector3& direction, float distance) {
    if (!(distance > 0)) return false;
    const Vector3 reach = distance * Vector3(SIDE_MODIFIER, direction.y > 0 ? TOP_MODIFIER : BOTTOM_MODIFIER,
                                             direction.z > 0 ? 1 : BACKWARD_MODIFIER);
    return LengthSquared(direction / reach) < 1;
}

}  // namespace Corvane::Falvora::Utilities
