#pragma once

#include "flight/PhysicalAircraft.h"

namespace Corvane::Aldrix::Test {

/// Lets the camera beside it follow an aircraft in a test scene.
class CameraFollowPlane : public Component {
public:
    void OnFrame() override;
    static void Describe(Type<CameraFollowPlane>& type);

private:
    Ref<SceneObject> _planeCameraPosition;  // on the aircraft
    Ref<PhysicalAircraft> _aircraft;
    float _positionSpeed = 1;     // seconds that it lags behind
    float _rotationSpeed = 0.1f;  // of the way in every frame
    float _distance = 10;
    Vector3 _positionVelocity{0};
};

}  // namespace Corvane::Aldrix::Test
