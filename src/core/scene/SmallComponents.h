#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora {

/// Lets a phone draw as many frames as it can.
class FPS60 : public Component {
public:
    void OnCreate() override;
};

/// Turns its object on and on.
class RotationPerFrame : public Component {
public:
    static void Describe(Type<RotationPerFrame>& type);

    Vector3 rotPerFrame{0};  // degrees a frame

    void OnFrame() override;
};

/// Lets its object blink.
class ToggleOnAndOff : public Component {
public:
    static void Describe(Type<ToggleOnAndOff>& type);

    float frequency = 1;  // seconds between two looks at the clock

    void OnStart() override;
    void OnDestroy() override { _toggling.Stop(); }

private:
    Routine Toggle();

    RoutineHandle _toggling;
};

/// Copies the field of view of another camera to that on its own object.
class SyncCameras : public Component {
public:
    static void Describe(Type<SyncCameras>& type);

    void OnStart() override;
    void OnFrame() override;

private:
    Ref<Camera> _camera;
    Camera* _cameraTarget = nullptr;
};

/// Marks without behaviour, which scenes may carry.
class TestCompression : public Component {};
class ReferencedFrom : public Component {};
class ClearRegionServerCache : public Component {};

}  // namespace Corvane::Falvora
