#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

/// How a unit flies at this moment. The flight model writes it in every physics step; instruments, cameras, weapons
/// and pilots read it. Metres, seconds, radians.
struct FlightParameters {
    static constexpr float SPEED_TO_MPS = 3.6f;  // km/h in one m/s, for what is shown

    // when the cockpit warns; of low speed it does so at SpeedLow()
    static constexpr float COMMAND_DELAY_MAX = 5;
    static constexpr float ALTITUDE_WARNING = 100;
    static constexpr float LOWSPEED_WARNING = 100;

    float AngleOfAttack = 0;  // Positive when the air comes from below.
    float CriticalAngleOfAttack = 0;
    float SideslipAngle = 0;  // Positive when the air comes from the left.
    float Altitude = 0;       // In the world.
    float RadioAltitude = 0;  // Above the ground below, refreshed every 0.2 s.
    Vector3 AirSpeed{0};      // Of the oncoming air: against the motion.
    Vector3 AirSpeedNormal{0};
    Vector3 LocalAirSpeed{0};  // In the aircraft's axes.
    Vector3 LocalAirSpeedNormal{0};
    float AirDensity = 0;
    float MachSpeed = 0;
    float ScreenEffectCoef = 0;  // Extra lift close to the ground.
    float DragCoef = 0;
    float SquareSpeed = 0;
    float SpeedModulo = 0;
    float AirImpactPressure = 0;  // Half the air's density times the speed squared.
    float StallSpeed = 0;
    float CruiseSpeed = 0;
    float SpeedOfSound = 0;
    Vector3 Acceleration{0};     // In the aircraft's axes, in g.
    Vector3 CourseRotation{0};   // Heading from 0 to 2 pi, climb, bank.
    Vector3 AngularVelocity{0};  // In the world's axes.
    float AngularVelocityMagnitude = 0;

    // Positions of the control surfaces, -1 to 1.
    float CurrentAileronsPosition = 0;
    float CurrentElevatorsPosition = 0;
    float CurrentRudderPosition = 0;
    float CurrentAirbrakePosition = 0;

    Vector3 Velocity() const { return -AirSpeed; }
    Vector3 VelocityNormalized() const { return -AirSpeedNormal; }
    float SpeedLow() const { return 2 * StallSpeed; }
    /// 0 from the stall speed on, 1 at a standstill.
    float Stall() const { return StallSpeed > 0 ? Clamp01(1 - SpeedModulo / StallSpeed) : 0; }
};

/// The lift of the wings in the last step that flew by forces.
struct Forces {
    Vector3 RightWing{0};
    Vector3 LeftWing{0};
};

}  // namespace Corvane::Aldrix
