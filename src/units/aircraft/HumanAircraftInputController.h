#pragma once

#include "engine/input/Input.h"
#include "units/aircraft/AircraftInputController.h"

namespace Corvane::Falvora::Units {

/// The player's: keys, gamepad and the tilt of the device steer, too.
class HumanAircraftInputController : public AircraftInputController {
public:
    using Base = AircraftInputController;
    static constexpr int MEASURES_AMOUNT = 8;
    /// How a device is held that lies flat when the game looks: towards the player, who sits up sooner or later.
    static constexpr Vector2 DEFAULT_GRAVITY_ROTATION{0.7853982f, 0};

    /// Reads the settings, and takes the device as it is held now for level.
    void Reinit() override;

    /// How the device is held: how far from lying flat, and how far turned like a wheel. Radians.
    static Vector2 GetRotation(const Vector3& gravity);
    /// The stick for a tilt: soft around the middle, at its end from the boundary on. Degrees.
    static float GetAngleControlValue(float angle, float boundary);
    static float ClampAngle(float degrees);
    Quaternion GetGyroAttitude() const { return _input->DeviceTilt().attitude; }

    void OnCreate() override;
    void OnFrame() override;

private:
    bool CanForsage() const;
    Vector3 GetAccelerationInput() const;
    Routine CalibrateGyro();

    Input* _input = nullptr;
    RoutineHandle _calibration;
    Vector2 _initialGravityRotation{0};  // radians
    float _gyroControlSensitivity = 0;
    bool _gyroCalibrated = false;
    bool _isGyroActivated = false;
    bool _inversionX = false, _inversionY = false;
};

}  // namespace Corvane::Falvora::Units
