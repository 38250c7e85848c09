#include "presentation/camera/PlayerCamera.h"

#include <algorithm>

#include "battle/weapons/MissilesController.h"
#include "core/settings/ControlSettings.h"
#include "engine/graphics/Camera.h"
#include "flight/PhysicalAircraft.h"
#include "presentation/UsualFrames.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "presentation/effects/SupersonicGloert.h"
#include "ui/framework/loading/ScreenFade.h"
#include "units/aircraft/PhysicsController.h"
#include "units/inventory/UnitInventory.h"

namespace Corvane::Falvora::Effects {

void PlayerCamera::Describe(Type<PlayerCamera>& type) {
    using Self = PlayerCamera;
    type.Fields<&Self::_shakeController, &Self::defaultViewMode, &Self::hudDynamicValues, &Self::_cameraHinge>();
    type.RunsAt(FrameOrder::BattleCamera);
}

void PlayerCamera::Init(ScreenFade& screenFade, BattleUnitsHolder& unitsHolder) {
    _screenFade = &screenFade;
    _unitsHolder = &unitsHolder;
    _unitsHolder->OnPlayerUpdated.Subscribe(this, &PlayerCamera::OnPlayerUpdated);
    if (Unit* player = _unitsHolder->Player()) OnPlayerUpdated(nullptr, *player);
}

void PlayerCamera::OnCreate() {
    Instance = this;
}

void PlayerCamera::OnStart() {
    _arcadeView = std::fabs(ControlSettings::GetSettingValue(ControlSettingType::ControlType)) < 0.001f;
    _currentCameraSettings = Get<PlayerCameraSettings>();
    ChangeViewMode(DEFAULT_VIEW_MODE);
}

void PlayerCamera::OnFrame() {
    if (IsCinematicCamera || !_unitsHolder->Player() || !_unit) return;
    _shakeController->UpdateShake();

    const StatusData& status = _unitsHolder->Player()->Data()->Status();
    PhysicalAircraft* aircraft = FindAircraft();
    if (status.IsDead || !aircraft) return;
    _shakeController->ApplyShakeIntensities();
    UpdateFov(status);
    UpdatePositionRotation(false);
    UpdateLookaround();
    _arcadeView ? UpdateArcadeDirector(*aircraft) : UpdateProDirector(*aircraft);
}

// ---- whom it follows ----

void PlayerCamera::OnPlayerUpdated(Unit*, Unit& current) {
    if (_unit) OnUnitDestroyed(*_unit);
    _unit = &current;
    current.EventsManager().OnDie.Subscribe(this, &PlayerCamera::OnDie);
    current.EventsManager().OnDestroyed.Subscribe(this, &PlayerCamera::OnUnitDestroyed);

    auto* model = current.AircraftDataHolder();
    currentViewMode = model && model->CameraSettings() ? model->CameraSettings() : defaultViewMode;
    _shakeController->OnUnitUpdated(&current, current.Object().GetBelow<SupersonicGloert>());

    SceneObject& hinge = HingeTransform();
    hinge.SetParent(nullptr);
    _screenFade->FadeOut(0.5f);
    hinge.SetRotation(current.Object().Rotation());
    UpdatePositionRotation(true);
    _killerUnit = nullptr;
}

void PlayerCamera::OnUnitDestroyed(Unit& unit) {
    unit.EventsManager().OnDie.Unsubscribe(this, &PlayerCamera::OnDie);
    unit.EventsManager().OnDestroyed.Unsubscribe(this, &PlayerCamera::OnUnitDestroyed);
}

PhysicalAircraft* PlayerCamera::FindAircraft() const {
    PhysicsController* physics = _unit->Parts().PhysicsController.Get();
    return physics ? physics->Aircraft() : nullptr;
}

UnitInventory* PlayerCamera::Inventory() const {
    Unit* player = _unitsHolder->Player();
    return player ? player->Parts().Inventory.Get() : nullptr;
}

void PlayerCamera::Shake(float intensity, float time, bool stress) {
    if (Instance && Instance->ShakeController()) Instance->ShakeController()->Shake(intensity, time, stress);
}

SceneObject& PlayerCamera::HingeTransform() const {
    return _cameraHinge ? *_cameraHinge : Object();
}

Camera* PlayerCamera::PlaneCamera() const {
    if (!_currentCamera) _currentCamera = Get<Camera>();
    return _currentCamera.Get();
}

// ---- view modes ----

const Vector3& PlayerCamera::CameraPosition() const {
    return _arcadeView ? currentViewMode->CameraPositionArcade() : currentViewMode->CameraPositionProfession();
}

void PlayerCamera::ChangeViewMode(int mode) {
    const auto& modes = _currentCameraSettings->GetCameraViewModes();
    if (mode < 0 || mode >= int(modes.size())) throw ArgumentOutOfRangeError("mode", std::to_string(mode));
    currentViewMode = modes[std::size_t(mode)];
    OnViewModeChangeEvent(*currentViewMode);
}

int PlayerCamera::GetCurrentViewModeIndex() const {
    const auto& modes = _currentCameraSettings->GetCameraViewModes();
    return int(std::ranges::find(modes, currentViewMode) - modes.begin());
}

void PlayerCamera::ToggleViewMode() {
    const int count = int(_currentCameraSettings->GetCameraViewModes().size());
    const int next = GetCurrentViewModeIndex() + 1;
    ChangeViewMode(next < count ? next : 0);
}

// ---- where it is ----

void PlayerCamera::UpdateFov(const StatusData& status) {
    constexpr float SmoothTime = 0.3f;
    constexpr float AfterburnerFov = 10, ThrottleFov = 0.5f, FarEnemyFov = 10, FarEnemy = 2000;
    Camera* camera = PlaneCamera();
    if (!camera) return;
    const FlightInputData& input = *_unit->AircraftData()->FlightInput();

    float target = DEFAULT_FOV + ThrottleFov * input.Throttle;
    if (input.AfterburnersOn) target += AfterburnerFov;
    if (_arcadeView && _trackedEnemy) {
        const float distance = Distance(HingeTransform().Position(), _trackedEnemy->Object().Position());
        target -= FarEnemyFov * Clamp01(distance / FarEnemy);
    }
    if (ShowsWeapon(status)) target = CANNON_VIEW_FOV;
    camera->fieldOfView = SmoothDamp(camera->fieldOfView, target, _currentFovRef, SmoothTime, Time::Delta());
}

bool PlayerCamera::ShowsWeapon(const StatusData& status) const {
    const auto& secondary = _unit->Data()->Status().SecondaryWeapon();
    if (!secondary || !Inventory()) return false;
    const auto* found = status.WeaponControllers.Find(secondary);
    WeaponController* controller = found ? found->Get() : nullptr;
    if (!controller) return false;
    if (status.PrimaryWeapon() && controller->IsFiring()) return true;
    const ItemSlot* slot = controller->GetSlot();
    return slot && slot->CamerShowing() && dynamic_cast<MissilesController*>(controller);
}

void PlayerCamera::UpdatePositionRotation(bool reset) {
    constexpr float AnyInput = 0.01f;
    const FlightInputData& input = *_unit->AircraftData()->FlightInput();
    if (input.Pitch > AnyInput || input.Roll > AnyInput) _lastInputTime = Time::SceneTime();

    SceneObject& hinge = HingeTransform();
    hinge.SetPosition(CalculateCameraPosition(_unit->Object(), reset));

    if (!_arcadeView || currentViewMode->GetForceDisableAutohorizon()) {
        const Quaternion attitude = _unit->Object().Rotation();
        const float share = reset ? 1 : currentViewMode->GetCameraRotateSmooth() * Time::Delta();
        hinge.SetRotation(Lerp(hinge.Rotation(), attitude, share));
        return;
    }
    PhysicalAircraft* aircraft = FindAircraft();
    if (!aircraft) return;
    hinge.SetRotation(RotationBetween(hinge.Forward(), aircraft->Object().Forward()) * hinge.Rotation());
    hinge.SetRotation(CalculateStabilizationRotation(aircraft->Object(), hinge.Forward()) * hinge.Rotation());
}

/// Behind the aircraft and above it as the camera sees it, so looking around swings the camera round.
Vector3 PlayerCamera::CalculateCameraPosition(const SceneObject& ship, bool reset) {
    constexpr float SwingSmoothTime = 0.5f, FastestSwing = 30, OffsetSmoothTime = 0.1f;
    const Camera* camera = PlaneCamera();
    if (!camera) return ZeroVector;
    const float fov = camera->fieldOfView;
    const Vector3 forward = Object().Forward(), right = Object().Right(), up = Object().Up();

    const float turn = std::clamp(_unit->AircraftData()->FlightInput()->Roll * 6, -1.0f, 1.0f);
    const float swing = -turn * (_arcadeView ? 0.05f : 0.02f) * fov * camera->Aspect();
    if (reset) _turnCameraShiftAngleRef = 0;
    _turnCameraShiftAngle = reset ? swing
                                  : SmoothDamp(_turnCameraShiftAngle, swing, _turnCameraShiftAngleRef, SwingSmoothTime,
                                               Time::Delta(), FastestSwing);

    const float distance = (CameraPosition().z - std::fabs(0.01f * _turnCameraShiftAngle)) * 1.2f;
    const float rise = fov * (_arcadeView ? 0.25f : 0.15f);
    const Vector3 offset =
        FromAxisDegrees(up, _turnCameraShiftAngle) * (FromAxisDegrees(right, rise) * (forward * distance));
    if (reset) _currentRelativeCameraPositionRef = ZeroVector;
    _currentRelativeCameraPosition =
        reset ? offset
              : SmoothDamp(_currentRelativeCameraPosition, offset, _currentRelativeCameraPositionRef, OffsetSmoothTime,
                           Time::Delta());

    const Vector3 shake = _shakeController->ShakeVector * SHAKE_VECTOR_MULTIPLIER;
    return ship.Position() + _currentRelativeCameraPosition + Vector3(shake.x, shake.y, 0) * hudDynamicValues;
}

/// One frame's turn towards a level horizon; in steep climbs and dives the camera rolls with the aircraft instead. It
/// takes its time while the pilot steers, and hurries when he has let go.
Quaternion PlayerCamera::CalculateStabilizationRotation(const SceneObject& aircraft,
                                                        const Vector3& currentForward) const {
    constexpr float Slow = 20;  // degrees a second
    const Vector3 level = Normalize(Cross(Axis::Up, currentForward));
    const float steepness = Clamp01(2.5f * std::fabs(currentForward.y) - 1);
    // As angles round the nose: upside down, the shortest way from one side to the other might lead anywhere.
    const float toLevel = SignedAngleDegrees(HingeTransform().Right(), level, currentForward);
    const float bank = SignedAngleDegrees(level, aircraft.Right(), currentForward);
    const float turn = steepness < 1 ? DeltaDegrees(0, toLevel + bank * steepness)
                                     : SignedAngleDegrees(HingeTransform().Right(), aircraft.Right(), currentForward);

    const float angle = std::fabs(turn);
    const float rate = Lerp(Slow, std::max(Slow, 3 * angle), 0.4f * (Time::SceneTime() - _lastInputTime));
    const float step = rate * Clamp01(0.1f * angle) * Time::FixedStep * UsualFrames();
    return FromAxisDegrees(currentForward, MoveTowards(0, turn, step));
}

void PlayerCamera::UpdateLookaround() {
    constexpr float SharePerFrame = 0.05f;
    const Vector2 view = _unit->AircraftData()->FlightInput()->View;
    const Quaternion wanted = FromEulerDegrees(-90 * view.y, 180 * view.x, 0);
    const float share = ShareInFrame(SharePerFrame, Time::UnscaledDelta());
    Object().SetLocalRotation(Slerp(Object().LocalRotation(), wanted, share));
}

// ---- after the player's death ----

void PlayerCamera::ResetCameraShifts() {
    Object().SetLocalRotation(NoRotation);
    _turnCameraShiftAngle = 0;
    _turnCameraShiftAngleRef = 0;
}

void PlayerCamera::OnDie(Unit& unit) {
    ResetCameraShifts();
    const HitRef hit = unit.Data()->Battle().LastHit();
    const bool isOwnFault = !hit || hit->AttackerId == unit.UserId();
    _killerUnit = isOwnFault ? nullptr : _unitsHolder->GetUnit(hit->UnitId);
    if (_killerUnit) StartRoutine(LookAtKiller());
}

Routine PlayerCamera::LookAtKiller() {
    constexpr float FromAircraft = 18, FromOthers = 30, AboveShips = 7;  // m
    co_await Seconds(1);
    if (!_killerUnit || _unit) co_return;

    SceneObject& hinge = HingeTransform();
    const Vector3 startPosition = hinge.Position();
    const Quaternion startRotation = hinge.Rotation(), downAhead = FromEulerDegrees(30, 0, 0);
    const float distance = _killerUnit->AircraftData() ? FromAircraft : FromOthers;
    const float height = _killerUnit->MothershipData() ? AboveShips : 0;  // from there a gun would lie behind the menu
    float t = 0;
    while (_killerUnit) {
        const SceneObject& killer = _killerUnit->Object();
        const Vector3 place = killer.Position() - Object().Forward() * distance + killer.Up() * height;
        t += Time::Delta();
        hinge.SetRotation(Lerp(startRotation, downAhead, t));
        hinge.SetPosition(Lerp(startPosition, place, t));
        co_await NextFrame();
    }
}

}  // namespace Corvane::Falvora::Effects
