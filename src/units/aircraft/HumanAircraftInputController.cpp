#include "units/aircraft/HumanAircraftInputController.h"

#include "core/settings/ControlSettings.h"
#include "flight/AirMathf.h"

namespace Corvane::Falvora::Units {

// ---- settings and level ----

void HumanAircraftInputController::OnCreate() {
    _input = &Input::Current();
    Reinit();
}

void HumanAircraftInputController::Reinit() {
    using ControlSettings::GetSettingValue;
    _isGyroActivated = GetSettingValue(ControlSettingType::GyroControl) == 1;
    _inversionX = GetSettingValue(ControlSettingType::InverseAxisX) == 1;
    _inversionY = GetSettingValue(ControlSettingType::InverseAxisY) == 1;
    _gyroControlSensitivity = GetSettingValue(ControlSettingType::GyroSensivity);

    _calibration.Stop();
    if (_isGyroActivated && _input->DeviceTilt().hasAccelerometer) _calibration = StartRoutine(CalibrateGyro());
}

Routine HumanAircraftInputController::CalibrateGyro() {
    constexpr float Flat = Pi / 20;
    _gyroCalibrated = false;
    _initialGravityRotation = Vector2(0);
    Vector3 sum{0};
    int count = 0;
    while (count < MEASURES_AMOUNT) {
        co_await NextFrame();
        if (_input->DeviceTilt().accelerationEvents == 0) continue;
        sum += _input->DeviceTilt().acceleration;
        count++;
    }
    co_await NextFrame();
    _initialGravityRotation = GetRotation(sum / float(MEASURES_AMOUNT));
    if (std::fabs(_initialGravityRotation.x) < Flat) _initialGravityRotation = DEFAULT_GRAVITY_ROTATION;
    _gyroCalibrated = true;
}

// ---- tilt ----

Vector2 HumanAircraftInputController::GetRotation(const Vector3& gravity) {
    if (gravity == ZeroVector) return Vector2(0);
    const float tilt = std::acos(std::clamp(-gravity.z, -1.0f, 1.0f));
    float turn = std::atan2(gravity.x, -gravity.y);
    // Lying almost flat, the smallest movement would turn it all the way round.
    if (tilt < AirMathf::QUARTER_PI) turn = AirMathf::ClampAround(turn, tilt);
    return gravity.y < 0 ? Vector2(tilt, -turn) : Vector2(-tilt, turn);
}

/// By how much it is held otherwise than at the calibration: x and z in degrees.
Vector3 HumanAircraftInputController::GetAccelerationInput() const {
    if (!_gyroCalibrated || !_isGyroActivated) return ZeroVector;
    const Vector2 now = GetRotation(_input->DeviceTilt().acceleration);
    return Vector3(AirMathf::DeltaRadianAngle(_initialGravityRotation.x, now.x), 0,
                   AirMathf::DeltaRadianAngle(_initialGravityRotation.y, now.y)) *
           DegreesPerRadian;
}

float HumanAircraftInputController::GetAngleControlValue(float angle, float boundary) {
    if (boundary == 0) return 0;
    const float share = AirMathf::ClampAround(angle, boundary) / boundary;
    return share * std::fabs(share);
}

float HumanAircraftInputController::ClampAngle(float degrees) {
    return degrees > 180 ? degrees - 360 : degrees < -180 ? degrees + 360 : degrees;
}

// ---- all devices ----

/// Once the afterburner has gone out, it isn't lit with the first drop of fuel that comes back.
bool HumanAircraftInputController::CanForsage() const {
    const StatusData& status = Unit()->Data()->Status();
    const bool isLit = Unit()->AircraftData()->FlightInput()->AfterburnersOn;
    return isLit ? status.HasFuel() : status.AbleToRestartAfterburner();
}

void HumanAircraftInputController::OnFrame() {
    using namespace BattleAxisController;
    static const NameId RollAxis{AXIS_ROLL}, PitchAxis{AXIS_PITCH}, YawAxis{AXIS_YAW}, ThrottleAxis{AXIS_THROTTLE};
    static const NameId ForsageButton{BUTTON_FORSAGE}, BreakButton{BUTTON_AIR_BREAKS}, CannonButton{BUTTON_FIRE_CANNON},
        MissilesButton{BUTTON_FIRE_MISSILES}, RocketTrapButton{BUTTON_USE_ROCKET_TRAP};

    const Vector3 tilt = GetAccelerationInput();
    const float calm = 1 - _gyroControlSensitivity;
    const float tiltRoll = GetAngleControlValue(_inversionX ? tilt.z : -tilt.z, 5 + 40 * calm);
    const float tiltPitch = GetAngleControlValue(_inversionY ? -tilt.x : tilt.x, 5 + 30 * calm);
    SetRoll(*this, AirMathf::ClampAroundOne(_input->Axis(RollAxis) + tiltRoll));
    SetPitch(*this, AirMathf::ClampAroundOne(_input->Axis(PitchAxis) + tiltPitch));
    SetYaw(*this, _input->Axis(YawAxis));
    SetThrottle(*this, _input->Axis(ThrottleAxis));
    SetForsage(*this, _input->IsHeld(ForsageButton) && CanForsage());
    SetBreak(*this, _input->IsHeld(BreakButton));
    if (!IsAutoshooting()) SetFireCannon(*this, _input->IsHeld(CannonButton));  // else that entry is the automatic's
    SetFireMissiles(*this, _input->IsHeld(MissilesButton));
    SetUseRocketTraps(*this, _input->IsHeld(RocketTrapButton));

    Base::OnFrame();
}

}  // namespace Corvane::Falvora::Units
