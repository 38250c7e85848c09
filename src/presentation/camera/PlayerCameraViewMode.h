#pragma once

#include <string>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

enum class PlayerCameraTranslationType { SMOOTH = 0, STATIC = 1 };

/// One way to see the own aircraft, authored as an asset.
class PlayerCameraViewMode {
public:
    static void Describe(Type<PlayerCameraViewMode>& type);

    // Where the camera stands, seen from the aircraft, with direct and with assisted control. The follow camera takes
    // only the distance along the view from it: negative is behind.
    const Vector3& CameraPositionProfession() const { return cameraPositionProfession; }
    const Vector3& CameraPositionArcade() const { return cameraPositionArcade; }
    float CameraAdditionalY() const { return cameraAdditionalY; }
    float GetCameraMoveSmooth() const { return moveSmoothSpeed; }
    /// Share of the way to the aircraft's attitude that the camera turns in a second.
    float GetCameraRotateSmooth() const { return rotateSmoothSpeed; }
    bool GetShowShipMode() const { return showShip; }
    bool GetShowCockpit() const { return showCockpit; }
    /// The camera rolls with the aircraft, whatever the control.
    bool GetForceDisableAutohorizon() const { return forceDisableAutoHorizon; }
    const std::string& GetCockpitName() const { return cockpitMeshName; }
    PlayerCameraTranslationType GetTranslationType() const { return moveType; }

private:
    Vector3 cameraPositionProfession{0};
    Vector3 cameraPositionArcade{0};
    std::string cockpitMeshName = "defaultCockpit";
    PlayerCameraTranslationType moveType = PlayerCameraTranslationType::SMOOTH;
    float cameraAdditionalY = 5;
    float moveSmoothSpeed = 7;
    float rotateSmoothSpeed = 5;
    bool forceDisableAutoHorizon = false;
    bool showShip = true;
    bool showCockpit = true;
};

}  // namespace Corvane::Falvora::Effects
