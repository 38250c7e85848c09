#include "presentation/hangar/SmoothOrbitCam.h"

#include <algorithm>
#include <numbers>

#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/ui/UserInterface.h"
#include "presentation/UsualFrames.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::Effects {

namespace {

constexpr float MouseGain = 0.2f;
constexpr float PanPerDistance = -0.1f;
constexpr float TargetSmoothTime = 0.3f;  // seconds

int PresetOf(UiPanel panel) {
    using enum UiPanel;
    switch (panel) {
        case AircraftHangar:
        case AircraftShop:
        case AircraftUpgrade:
            return 1;
        case Undefined:
        case Settings:
        case Bank:
        case Miner:
        case Raitings:
        case Achievements:
            return 2;
        case FreeLook:
        case VisualCustomize:
            return 3;
        case WeaponStorage:
        case WeaponShop:
        case WeaponUpgrade:
            return 4;
        case UiPanel::Chest:
            return 5;
        default:
            return 0;
    }
}

Vector2 MouseAxes(const Input& input) {
    static const NameId X("Mouse X"), Y("Mouse Y");
    return {input.Axis(X), input.Axis(Y)};
}

/// The share of its last movement that falls into this frame.
Vector2 MovementOf(const Touch& touch) {
    return touch.movement * (Time::Delta() / (touch.sinceLastChange + 0.001f));
}

float Limited(float angle, float least, float most) {
    return least == 0 && most == 0 ? angle : std::min(std::max(angle, least), most);
}

}  // namespace

void SmoothOrbitCam::Describe(Type<SmoothOrbitCam>& type) {
    using Self = SmoothOrbitCam;
    type.Fields<&Self::_camera, &Self::target, &Self::_cameraPresets, &Self::useable, &Self::EnableOrbiting,
                &Self::InputSelection, &Self::UiBlocksInteraction, &Self::orbitKey, &Self::panKey, &Self::smoothTime,
                &Self::TranslateSpeed>();
    type.Fields<&Self::xSpeed, &Self::ySpeed, &Self::mobileMultiply, &Self::limitToXAxis, &Self::limitToYAxis,
                &Self::yMinLimit, &Self::yMaxLimit, &Self::xMinLimit, &Self::xMaxLimit, &Self::enableAutomaticOrbiting,
                &Self::orbitingSpeed>();
    type.Fields<&Self::enableZooming, &Self::zoomSpeed, &Self::distance, &Self::distanceMin, &Self::distanceMax>();
    type.Fields<&Self::enablePanning, &Self::LimitPan, &Self::panSpeed, &Self::PanLimitsLeftRight,
                &Self::PanLimitsUpDown, &Self::xOffset, &Self::yOffset>();
    type.Fields<&Self::checkTargetCollider, &Self::NoObjectsBetween, &Self::EnableGroundHovering,
                &Self::_collisionOffset, &Self::GroundHoverDistance>();
}

void SmoothOrbitCam::Init(UiStateManager& stateManager) {
    stateManager.OnStateChanging.Subscribe(this, &SmoothOrbitCam::OnStateChanging);
}

void SmoothOrbitCam::OnValidate() {
    if (!_camera) _camera = Object().GetBelow<Camera>();
}

void SmoothOrbitCam::OnStart() {
    CheckInput();
    Vector3 angles = ToEulerDegrees(Object().Rotation());
    rotationXAxis = defaultRotationX = angles.x;
    rotationYAxis = defaultRotationY = angles.y;
    lerpDistance = defaultDistance = distance;
    storedLimit = yMinLimit;
    currentFov = targetFov = _camera->fieldOfView;
    if (target) targetPositionSmooth = target->Position();
    auto first = std::ranges::find_if(_cameraPresets, &CameraViewPreset::StartByDefault);
    if (first != _cameraPresets.end()) SetToCameraPreset(*first);
}

// ---- gliding ----

void SmoothOrbitCam::OnStateChanging(UiPanel, UiPanel next) {
    if (IsStarted()) SetToCameraPreset(PresetOf(next));  // before that it doesn't know where it is
}

void SmoothOrbitCam::SetToCameraPreset(const CameraViewPreset& preset) {
    StopTransition();
    boundingBox = preset.BoundingBox;
    targetFov = preset.Fov;
    translateRoute =
        StartRoutine(Translate(preset.Rotation, preset.Zoom, preset.CheckColliders, !preset.EnableControl));
}

void SmoothOrbitCam::SetToDefaultView() {
    StartRoutine(Translate({defaultRotationX, defaultRotationY}, defaultDistance, checkTargetCollider, false));
}

Routine SmoothOrbitCam::Translate(Vector2 angles, float goalDistance, bool checksColliders, bool blocksAfterwards) {
    constexpr float NearAngle = 0.05f, NearDistance = 0.1f;
    velocityX = velocityY = 0;
    blockActions = true;
    checkTargetCollider = false;
    for (float t = 0;;) {
        t += TranslateSpeed * Time::Delta();
        const float share = ShareInFrame(t);
        rotationXAxis = LerpDegrees(rotationXAxis, angles.x, share);
        rotationYAxis = LerpDegrees(rotationYAxis, angles.y, share);
        distance = Lerp(distance, goalDistance, share);
        bool isNear = std::abs(DeltaDegrees(rotationXAxis, angles.x)) <= NearAngle &&
                      std::abs(DeltaDegrees(rotationYAxis, angles.y)) <= NearAngle &&
                      std::abs(distance - goalDistance) <= NearDistance;
        if (t >= 1 || isNear) break;
        co_await NextFrame();
    }
    rotationXAxis = angles.x;
    rotationYAxis = angles.y;
    distance = goalDistance;
    blockActions = blocksAfterwards;
    checkTargetCollider = checksColliders;
}

void SmoothOrbitCam::ResetValues() {
    Vector3 angles = ToEulerDegrees(Object().Rotation());
    rotationXAxis = angles.x;
    rotationYAxis = angles.y - targetYawSmooth;
    velocityX = velocityY = 0;
    velocityPan = Vector2(tempPanPosition) / (distance * PanPerDistance);
}

// ---- every frame ----

void SmoothOrbitCam::OnFrame() {
    constexpr float Sway = 0.2f, FovSmoothTime = 0.5f;
    uiBlocking = UiBlocksInteraction && UserInterface::Of(GetWorld()).pointers.IsOverInterface();
    constexpr double WholeSway = 20 * std::numbers::pi;                // all four waves begin anew
    const float t = float(std::fmod(GetWorld().time.now, WholeSway));  // exact however long the game has been open
    Vector3 sway(2 * std::sin(t) - std::cos(t / 5), std::sin(t) + 2 * std::cos(t / 2), 0);
    _camera->Object().SetLocalRotation(FromEulerDegrees(Sway * sway));
    currentFov = SmoothDamp(currentFov, targetFov, targetFovRef, FovSmoothTime, Time::Delta());
    _camera->fieldOfView = currentFov;
}

void SmoothOrbitCam::OnLateFrame() {
    if (!target) return;
    if (!blockActions && !uiBlocking) {
        const Input& input = Input::Current();
        useTouch ? ReadTouches(input) : ReadMouse(input);
        ReadWheel(input);  // also where the mouse is a finger, which can't pinch
        if (useable && enablePanning) ReadPan(input);
    }
    if (std::max(std::abs(velocityX), std::abs(velocityY)) > DROP_TRANSITION_ON_INPUT_VALUE) StopTransition();
    Turn();
    AvoidObstacles();
    Place();
    Damp();
    Pan();
}

void SmoothOrbitCam::ReadMouse(const Input& input) {
    if (input.IsHeld(orbitKey)) Orbit(MouseAxes(input) * MouseGain);
}

void SmoothOrbitCam::ReadTouches(const Input& input) {
    constexpr float TouchGain = 0.01f;
    const std::vector<Touch>& touches = input.Touches();
    if (touches.size() == 1) Orbit(MovementOf(touches[0]) * TouchGain);
    if (touches.size() == 2 && enableZooming) Pinch(touches[0], touches[1]);
}

void SmoothOrbitCam::ReadWheel(const Input& input) {
    static const NameId Wheel("Mouse ScrollWheel");
    constexpr float WheelGain = -5;
    float turned = input.Axis(Wheel);
    if (!enableZooming || turned == 0) return;
    distance = std::clamp(distance + turned * zoomSpeed * WheelGain, distanceMin, distanceMax);
}

void SmoothOrbitCam::Orbit(Vector2 push) {
    if (!limitToXAxis) velocityX += XSpeed() * push.x;
    if (!limitToYAxis) velocityY += YSpeed() * push.y;
}

/// The least change of the gap aims for the nearest or the farthest; how far it gets is a matter of time.
void SmoothOrbitCam::Pinch(const Touch& first, const Touch& second) {
    constexpr float MetresPerPixel = 100000, Pace = 0.1f;
    float gapBefore = Distance(first.position - first.movement, second.position - second.movement);
    float closing = gapBefore - Distance(first.position, second.position);
    float goal = std::clamp(distance + closing * MetresPerPixel * zoomSpeed, distanceMin, distanceMax);
    distance = Lerp(distance, goal, zoomSpeed * Time::Delta() * smoothTime * Pace);
}

void SmoothOrbitCam::ReadPan(const Input& input) {
    constexpr float TouchGain = 0.05f;
    if (!useTouch) {
        if (input.IsHeld(panKey)) velocityPan += MouseAxes(input) * (panSpeed * MouseGain);
        return;
    }
    std::size_t fingers = panKey == MouseButton::Left ? 1 : 2;
    if (input.Touches().size() != fingers) return;
    for (const Touch& touch : input.Touches())
        velocityPan += MovementOf(touch) * (panSpeed * TouchGain / float(fingers));
}

void SmoothOrbitCam::Turn() {
    rotationYAxis = Limited(rotationYAxis + velocityX * UsualFrames(), xMinLimit, xMaxLimit);
    rotationXAxis = Limited(rotationXAxis - velocityY * UsualFrames(), yMinLimit, yMaxLimit);
    targetYawSmooth = SmoothDampDegrees(targetYawSmooth, ToEulerDegrees(target->Rotation()).y, targetYawSmoothRef,
                                        TargetSmoothTime, Time::Delta());
    if (useable && EnableOrbiting) rotation = FromEulerDegrees(rotationXAxis, rotationYAxis + targetYawSmooth, 0);
}

void SmoothOrbitCam::AvoidObstacles() {
    constexpr float GroundReach = 1000;
    Vector3 position = Object().Position();
    if (RayHit hit = NoObjectsBetween ? Physics::Linecast(target->Position(), position) : RayHit())
        distance = Lerp(distance, std::max(distance - hit.distance, distanceMin), Time::Delta() * smoothTime * 0.5f);
    if (RayHit ground = EnableGroundHovering ? Physics::Raycast(position, -Axis::Up, GroundReach) : RayHit())
        yMinLimit = ground.distance < GroundHoverDistance ? rotationXAxis : storedLimit;
}

void SmoothOrbitCam::Place() {
    constexpr float BoxSmoothTime = 1, TooNear = 5;
    float seconds = Time::Delta();
    float wanted = std::clamp(distance, 0.0f, distanceMax) * target->WorldScale().z;
    lerpDistance = Lerp(lerpDistance, wanted, smoothTime * seconds);
    targetPositionSmooth =
        SmoothDamp(targetPositionSmooth, target->Position(), targetPositionSmoothRef, TargetSmoothTime, seconds);
    boundingRealBox = SmoothDamp(boundingRealBox, boundingBox, boundingRealBoxRef, BoxSmoothTime, seconds);

    Vector3 here = Object().Position();
    if (checkTargetCollider && Physics::Raycast(here, Normalize(target->Position() - here), TooNear))
        velocityY = _collisionOffset;

    float yaw = (rotationYAxis + targetYawSmooth) / DegreesPerRadian, pitch = rotationXAxis / DegreesPerRadian;
    Vector3 clearance = Vector3(-std::sin(yaw), std::sin(pitch), -std::cos(yaw)) * boundingRealBox;
    Vector3 onOrbit = targetPositionSmooth + rotation * Vector3(0, 0, -lerpDistance);
    Object().SetPose(onOrbit + clearance + Vector3(xOffset, yOffset, 0), rotation);
}

void SmoothOrbitCam::Damp() {
    float share = Time::Delta() * smoothTime;
    if (enableAutomaticOrbiting) velocityX = Lerp(velocityX, orbitingSpeed, share);
    velocityX = Lerp(velocityX, 0, share);
    velocityY = Lerp(velocityY, 0, share);
}

void SmoothOrbitCam::Pan() {
    tempPanPosition = Vector3(velocityPan * (distance * PanPerDistance), 0);
    if (!useable || !enablePanning) return;
    Vector3 aside = Lerp(_camera->Object().LocalPosition(), tempPanPosition, Time::Delta() * smoothTime * 1.5f);
    if (LimitPan) {
        aside.x = std::clamp(aside.x, PanLimitsLeftRight.x, PanLimitsLeftRight.y);
        aside.y = std::clamp(aside.y, PanLimitsUpDown.x, PanLimitsUpDown.y);
    }
    _camera->Object().SetLocalPosition(aside);
}

}  // namespace Corvane::Falvora::Effects
