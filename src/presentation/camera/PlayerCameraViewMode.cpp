#include "presentation/camera/PlayerCameraViewMode.h"

namespace Corvane::Falvora::Effects {

void PlayerCameraViewMode::Describe(Type<PlayerCameraViewMode>& type) {
    using Self = PlayerCameraViewMode;
    type.Fields<&Self::cameraPositionProfession, &Self::cameraPositionArcade, &Self::cockpitMeshName, &Self::moveType,
                &Self::cameraAdditionalY, &Self::moveSmoothSpeed, &Self::rotateSmoothSpeed,
                &Self::forceDisableAutoHorizon, &Self::showShip, &Self::showCockpit>();
}

}  // namespace Corvane::Falvora::Effects
