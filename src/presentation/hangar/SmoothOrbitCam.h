#pragma once

#include <vector>

#include "core/UiPanel.h"
#include "engine/input/Key.h"
#include "presentation/hangar/CameraViewPreset.h"

namespace Corvane::Falvora {

inline namespace UI {
class UiStateManager;
}

inline namespace Effects {

/// The rig that carries the hangar's camera round its target. The player turns it with a finger and zooms with two, or
/// with the wheel. Whenever a panel opens, it glides to the view that belongs to that panel. Angles are degrees.
class SmoothOrbitCam : public Component {
public:
    enum class InputType { AUTOMATIC = 0, MOUSE = 1, TOUCH = 2 };
    static constexpr float DROP_TRANSITION_ON_INPUT_VALUE = 0.15f;  // degrees in a usual frame

    static void Describe(Type<SmoothOrbitCam>& type);
    void Init(UiStateManager& stateManager);

    /// What it looks at. Its distance grows with the target's scale, and its yaw counts from the target's. Without one
    /// it stands still.
    Ref<SceneObject> target;
    void SetTarget(SceneObject* newTarget) { target = newTarget; }

    void SetToCameraPreset(int index) { SetToCameraPreset(_cameraPresets.at(std::size_t(index))); }
    void SetToCameraPreset(const CameraViewPreset& preset);
    void SetToPresetOne() { SetToCameraPreset(0); }
    void SetToPresetTwo() { SetToCameraPreset(1); }
    /// As it was authored. Nothing stops this glide.
    void SetToDefaultView();
    void StopTransition() { translateRoute.Stop(); }
    /// Goes on from where somebody else has turned it.
    void ResetValues();
    void CheckInput() { useTouch = InputSelection != InputType::MOUSE; }

    float XSpeed() const { return xSpeed * mobileMultiply; }
    float YSpeed() const { return ySpeed * mobileMultiply; }

    void OnValidate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    void OnStateChanging(UiPanel current, UiPanel next);
    Routine Translate(Vector2 angles, float goalDistance, bool checksColliders, bool blocksAfterwards);

    void ReadMouse(const Input& input);
    void ReadTouches(const Input& input);
    void ReadWheel(const Input& input);
    void ReadPan(const Input& input);
    void Orbit(Vector2 push);
    void Pinch(const Touch& first, const Touch& second);
    void Turn();
    void AvoidObstacles();
    void Place();
    void Damp();
    void Pan();

    Ref<Camera> _camera;
    std::vector<CameraViewPreset> _cameraPresets;
    bool useable = true, EnableOrbiting = true;
    InputType InputSelection = InputType::AUTOMATIC;
    bool UiBlocksInteraction = false;
    MouseButton orbitKey = MouseButton::Left, panKey = MouseButton::Right;
    float smoothTime = 2;  // the higher, the sooner all comes to rest
    float TranslateSpeed = 0.3f;

    float xSpeed = 10, ySpeed = 10, mobileMultiply = 3;
    bool limitToXAxis = false, limitToYAxis = false;  // no input along it
    float yMinLimit = -20, yMaxLimit = 80;            // of the pitch; both 0: none
    float xMinLimit = -360, xMaxLimit = 360;          // of the yaw
    bool enableAutomaticOrbiting = false;
    float orbitingSpeed = 1;

    bool enableZooming = true;
    float zoomSpeed = 1;
    float distance = 5, distanceMin = 3, distanceMax = 15;

    bool enablePanning = false, LimitPan = false;
    float panSpeed = 1;
    Vector2 PanLimitsLeftRight{0}, PanLimitsUpDown{0};  // least and most
    float xOffset = 0, yOffset = 0;

    bool checkTargetCollider = true, NoObjectsBetween = false, EnableGroundHovering = true;
    float _collisionOffset = -0.4f;
    float GroundHoverDistance = 5;

    bool useTouch = true, uiBlocking = false, blockActions = false;
    float rotationXAxis = 0, rotationYAxis = 0;  // pitch and yaw
    float velocityX = 0, velocityY = 0;          // of yaw and pitch, in a usual frame
    Quaternion rotation = NoRotation;
    float lerpDistance = 0, storedLimit = 0;
    Vector2 velocityPan{0};  // isn't damped: it holds the camera aside
    Vector3 tempPanPosition{0};
    float defaultRotationX = 0, defaultRotationY = 0, defaultDistance = 0;
    RoutineHandle translateRoute;
    Vector3 targetPositionSmooth{0}, targetPositionSmoothRef{0};
    float targetYawSmooth = 0, targetYawSmoothRef = 0;
    float currentFov = 0, targetFov = 0, targetFovRef = 0;
    Vector3 boundingBox{0}, boundingRealBox{0}, boundingRealBoxRef{0};
};

}  // namespace Effects
}  // namespace Corvane::Falvora
