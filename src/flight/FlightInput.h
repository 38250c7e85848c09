#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

/// What the flight model of one aircraft is told to do: stick, throttle, brake and flaps, the wished direction
/// and how to fly. Whatever is set, only numbers within their range reach the model.
class FlightInput {
public:
    bool EnginesOn = false;
    bool AfterburnersOn = false;
    bool AutopilotOn = false;  // Steered by `ArcadeDirection`, not by the stick.
    bool SuperCasual = true;   // May fly by the simple rules, if the autopilot is on.

    // -1 to 1: positive raises the nose, banks and turns to the right.
    float Pitch() const { return _pitch; }
    float Roll() const { return _roll; }
    float Yaw() const { return _yaw; }
    void SetPitch(float value) { _pitch = WithinOne(value); }
    void SetRoll(float value) { _roll = WithinOne(value); }
    void SetYaw(float value) { _yaw = WithinOne(value); }
    float Flaps() const { return _flaps; }
    void SetFlaps(float value) { _flaps = WithinOne(value); }

    // 0 to 1
    float Throttle() const { return _throttle; }
    void SetThrottle(float value) { _throttle = FromZeroToOne(value); }
    float ThrottlePosition() const { return _throttlePosition; }  // As the instruments show it.
    void SetThrottlePosition(float value) { _throttlePosition = FromZeroToOne(value); }
    float Brake() const { return _brake; }
    void SetBrake(float value) { _brake = FromZeroToOne(value); }
    /// How much of the rudder's force counts.
    float PhysicalControlSuppressor() const { return _physicalControlSuppressor; }
    void SetPhysicalControlSuppressor(float value) { _physicalControlSuppressor = FromZeroToOne(value); }

    // no longer than 1
    const Vector2& ScreenInput() const { return _easyInput; }
    void SetScreenInput(const Vector2& value) { _easyInput = ClampLength(value, 1); }
    /// Where to fly in the world, until somebody writes another direction; zero for no wish.
    const Vector3& ArcadeDirection() const { return _arcadeDirection; }
    /// What is no direction changes nothing: in the simple flight it would be the aircraft's end.
    void SetArcadeDirection(const Vector3& value);

    /// Puts 0 in the place of what is no number, and logs it.
    static float CheckAndRestrictNan(float value);

private:
    static float WithinOne(float value) { return CheckAndRestrictNan(std::clamp(value, -1.0f, 1.0f)); }
    static float FromZeroToOne(float value) { return CheckAndRestrictNan(Clamp01(value)); }

    float _flaps = 0;
    float _throttle = 0;
    float _pitch = 0, _roll = 0, _yaw = 0;
    float _brake = 0;
    float _physicalControlSuppressor = 1;
    Vector2 _easyInput{0};
    Vector3 _arcadeDirection{0};
    float _throttlePosition = 0;
};

}  // namespace Corvane::Aldrix
