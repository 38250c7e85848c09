#include "core/scene/SmallComponents.h"

#include <cmath>

#include "engine/graphics/Camera.h"
#include "engine/platform/IDevice.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora {

void FPS60::OnCreate() {
    if (World::Need<IDevice>().IsMobile()) GetWorld().application.targetFrameRate = 300;
}

void RotationPerFrame::Describe(Type<RotationPerFrame>& type) {
    type.Fields<&RotationPerFrame::rotPerFrame>();
}

void RotationPerFrame::OnFrame() {
    Object().SetLocalRotation(Object().LocalRotation() * FromEulerDegrees(rotPerFrame));
}

void ToggleOnAndOff::Describe(Type<ToggleOnAndOff>& type) {
    type.Fields<&ToggleOnAndOff::frequency>();
}

void ToggleOnAndOff::OnStart() {
    _toggling = GetWorld().StartRoutine(Toggle());  // of its own it would end as soon as the object is off
}

Routine ToggleOnAndOff::Toggle() {
    for (;;) {
        co_await Seconds(frequency);
        Object().SetActive(std::sin(Time::Now() * frequency) > 0);
    }
}

void SyncCameras::Describe(Type<SyncCameras>& type) {
    type.Fields<&SyncCameras::_camera>();
}

void SyncCameras::OnStart() {
    _cameraTarget = Get<Camera>();
}

void SyncCameras::OnFrame() {
    if (_camera && _cameraTarget) _cameraTarget->fieldOfView = _camera->fieldOfView;
}

}  // namespace Corvane::Falvora
