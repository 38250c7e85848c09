/*
 * Turns the pilot's record into commands on the aircraft's FlightInput, step by step. OnCreate
 * finds the aircraft, OnStart points the wished direction along the nose, and OnStep then either
 * flies towards that direction or bends the stick values, adding a pitch trim in both cases. The
 * autopilot path runs from CalculateManeuverDirection through GetRollDelta and is clamped before
 * it reaches the input. Without an aircraft, OnStart and OnStep do nothing. Angles between the
 * helpers are in radians.
 */
#include "flight/AircraftControlModule.h"

#include "core/settings/ControlSettings.h"
#include "engine/base/Errors.h"
#include "flight/AirMathf.h"
#include "flight/AircraftCalculations.h"

namespace Corvane::Aldrix {

static float RadiansFrom(const Vector3& a, const Vector3& b) {
    return AngleDegrees(a, b) / DegreesPerRadian;
}

// Lies level with the horizon whatever the bank. For a nose straight up or down the cross product
// is zero, so there is no such direction.
static Vector3 RightOfCourse(const Vector3& forward) {
    return Normalize(Cross(Axis::Up, forward));
}
/// At a right angle to the nose, towards the sky.
static Vector3 TopOfCourse(const Vector3& forward) {
    return Normalize(Cross(forward, RightOfCourse(forward)));
}

void AircraftControlModule::Describe(Type<AircraftControlModule>& type) {
    type.Fields<&AircraftControlModule::_autoThrottleNormalizedSpeed, &AircraftControlModule::_maximalManeuverPitch,
                &AircraftControlModule::_trimmPitchOnSpeed, &AircraftControlModule::_pitchRestrictor>();
}

void AircraftControlModule::SetInpudData(std::shared_ptr<const Falvora::FlightInputData> userFlightInput) {
    // OnStep reads the record without a check, so null is refused here. Until this is called, the
    // default record from the header stands in.
    if (!userFlightInput) throw ArgumentError("A control module needs the pilot's input");
    _userFlightInput = std::move(userFlightInput);
}

void AircraftControlModule::OnCreate() {
    _aircraft = Get<PhysicalAircraft>();
}

void AircraftControlModule::OnStart() {
    if (!_aircraft) return;
    // With the wished direction on the nose, an autopilot that is on from the start has nothing to
    // turn towards.
    _aircraft->AircraftInput().SetArcadeDirection(_aircraft->Object().Forward());
    _flipDownEnabled = Falvora::ControlSettings::GetSettingValue(Falvora::ControlSettingType::FlipManeuver) > 0;
}

void AircraftControlModule::OnStep() {
    constexpr float StickFineness = 0.8f;
    if (!_aircraft) return;
    const Falvora::FlightInputData& user = *_userFlightInput;
    FlightInput& input = _aircraft->AircraftInput();
    input.AfterburnersOn = user.AfterburnersOn;
    input.SetThrottlePosition(user.Throttle);

    const float trim = TrimPitchFromSpeed();
    if (input.AutopilotOn) {
        _currentSignal = ControlSignal::Clamp1(CalculateManeuverDirection());
        // The trim fades as the manoeuvre needs more pitch, which keeps the sum within -1 to 1 for
        // a trim in that range: a signal of 0.5 and a trim of 0.2 give 0.6.
        input.SetPitch(_currentSignal.Pitch + trim * (1 - std::fabs(_currentSignal.Pitch)));
        input.SetRoll(_currentSignal.Roll);
        input.SetYaw(_currentSignal.Yaw);
    } else {
        // The trim is whole with the stick centred and gone from a quarter of its way: at 0.1 it
        // counts 0.6.
        const float atRest = 1 - Clamp01(std::fabs(4 * user.Pitch));
        input.SetPitch(DirectControlNonlinearity(user.Pitch, StickFineness) + trim * atRest);
        input.SetRoll(DirectControlNonlinearity(user.Roll, StickFineness));
        input.SetYaw(DirectControlNonlinearity(user.Yaw, StickFineness));
    }
    input.SetThrottle(user.Throttle);
    input.SetBrake(user.AirBrakes ? 1 : 0);
}

float AircraftControlModule::DirectControlNonlinearity(float value, float nonlinearityCoef) {
    // At most about 1.39, below a quarter turn, so the tangent stays finite for a stick within -1
    // to 1. With a fineness of 0.8, half the stick gives about 0.31 and the whole gives 1. A bend
    // of 0 would divide 0 by 0, hence the straight line below.
    const float bend = Pi * 2.7f * Clamp01(nonlinearityCoef) / 6.1f;
    return bend == 0 ? AirMathf::ClampAroundOne(value)
                     : AirMathf::ClampAroundOne(std::tan(value * bend) / std::tan(bend));
}

float AircraftControlModule::TrimPitchFromSpeed() {
    const FlightParameters& parameters = _aircraft->FlightParameters();
    PhysicalSettings& settings = *_aircraft->GetHullPhysicalParameters();
    // A reference into the debug parameters: the result is published there as well as returned,
    // and the zero below clears the value of the previous step for the early return.
    float& trim = _aircraft->DebugParameters().PitchTrimmer;
    trim = 0;

    const float speed = parameters.SpeedModulo;
    const float weight = _aircraft->GetMass() * PhysicalAircraft::GRAVITY_ACCELERATION;
    // The lift coefficient times area that just carries the weight at this speed. Divided by the
    // wing area, it gives the coefficient for which the wings are asked their angle.
    const float fullLift = AircraftCalculations::CalculateFullCoefficient(weight, speed, parameters.Altitude);
    const float angle =
        settings.Wings().GetAngleFor(fullLift / settings.Wings().GetWingsSuface(), _aircraft->AircraftInput());
    if (angle > 0) return trim;

    // The elevator against the tail, which wants to bring the nose back.
    const float tailOverElevator =
        settings.Stabilizer().GetPitchFullCoefficient() / settings.Elevator().GetFullCoefficient();
    // For an angle of -0.1 and a ratio of 0.5 the sine doubles and the deflection is about -0.201;
    // its mean with the angle, -0.15, goes to the elevator. The clamp keeps the arcsine defined
    // when the tail is much stronger than the elevator.
    const float deflection = std::asin(AirMathf::ClampAroundOne(std::sin(angle) * (1 + 2 * tailOverElevator)));
    trim = settings.Elevator().GetControlValueToReachAngle(0.5f * deflection + 0.5f * angle);
    return trim;
}

float AircraftControlModule::CalculateLocalRotation(const Vector3& forward) const {
    const Vector3 up = _aircraft->Object().Up();
    // The arccosine gives the size from 0 to half a turn but no side; the next line takes the side
    // from where the aircraft's up leans. The clamp guards against products that rounding pushes
    // just past 1.
    const float bank = std::acos(AirMathf::ClampAroundOne(Dot(TopOfCourse(forward), up)));
    return Dot(up, RightOfCourse(forward)) < 0 ? -bank : bank;
}

float AircraftControlModule::CalculateLocalElevation(const Vector3& current, const Vector3& target) {
    // Both vectors must have unit length, or the product is not a sine. The result stays within a
    // quarter turn, so a target behind reads like one ahead at the same height.
    return std::asin(AirMathf::ClampAroundOne(Dot(TopOfCourse(current), target)));
}

float AircraftControlModule::CalculateLocalAzimuth(const Vector3& current, const Vector3& target) {
    // Covers the full circle, with a target on the right side of the course coming out negative.
    return -std::atan2(-Dot(Normalize(Cross(current, Axis::Up)), target), Dot(current, target));
}

ControlSignal AircraftControlModule::CalculateManeuverDirection() {
    const Vector3 forward = _aircraft->Object().Forward();
    FlightInput& input = _aircraft->AircraftInput();
    const Vector3 target = input.ArcadeDirection();
    const float roll = CalculateLocalRotation(forward);
    const float elevation = CalculateLocalElevation(forward, target);

    const float angle = RadiansFrom(target, forward);
    // Reaches full force at one radian off the target. Squared into the pull below, it keeps small
    // errors gentle: 0.5 rad gives a force of 0.5 but a pull of 0.25.
    const float force = Clamp01(angle);
    const float rollDelta = GetRollDelta(force, roll);
    const float pull = force * force;

    // A side effect on the input besides the returned signal: 1 from HARD_FINISH_ANGLE outwards,
    // and about 0.35 at half that angle.
    input.SetPhysicalControlSuppressor(Clamp01(std::pow(angle / HARD_FINISH_ANGLE, 1.5f)));
    // Up to about 48 degrees of bank, where the cosine is at least 2/3, the first pitch term is
    // off and the elevation alone steers. At 90 degrees the elevation term is gone and the pull
    // takes over. The rudder helps as long as there is still a roll to make. Pitch can pass 1
    // here, so OnStep clamps it.
    return {pull * std::cos(rollDelta) * (1 - Clamp01(1.5f * std::cos(roll))) + 0.7f * std::cos(roll) * elevation,
            AirMathf::ClampAroundOne(rollDelta * (0.5f + 0.9f * force)), pull * std::sin(rollDelta)};
}

/// By how much to roll, so that pulling brings the nose to the target; close to it, so that the wings are level.
float AircraftControlModule::GetRollDelta(float force, float currentRoll) const {
    const SceneObject& aircraft = _aircraft->Object();
    const Vector3 forward = aircraft.Forward(), up = aircraft.Up(), right = aircraft.Right();
    const Vector3 skyward = Normalize(ProjectOnPlane(Axis::Up, forward));
    Vector3 targetward = Normalize(ProjectOnPlane(_aircraft->AircraftInput().ArcadeDirection(), forward));
    // Without the flip, a target below is mirrored to above the horizon plane, so the aircraft
    // does not roll onto its back to reach it: 0.6 sideways and -0.8 skyward become 0.6 and 0.8.
    if (!_flipDownEnabled && AngleDegrees(targetward, skyward) > 90)
        targetward -= 2 * Dot(targetward, skyward) * skyward;

    const float away = RadiansFrom(targetward, up);
    // Falls low when the target lies under the belly and the wings are near level. Level with the
    // target 170 degrees from up, it is 0.17, so the share is 0 and the wings stay level while the
    // elevation term pushes the nose down.
    const float urgency = std::fabs(std::sin(currentRoll)) + (away > Pi / 2 ? std::sin(away) : 1);
    const float share = urgency < 0.6f ? 0 : Clamp01(urgency) * force * 0.85f;

    // In a steep climb or dive "level" means little: the aircraft keeps its bank.
    const Vector3 level = Slerp(skyward, up, Clamp01(std::fabs(1.15f * forward.y)));
    const float delta = SignedAngleDegrees(Slerp(level, targetward, share), up, forward) / DegreesPerRadian;
    // The height of the right wing tells on which side the aircraft hangs. The roll changes its
    // sense, not its size, and does so past 90 degrees of bank with the target more than 135
    // degrees from up.
    const bool isTurningBack = away > 0.75f * Pi && delta * right.y < 0;
    return isTurningBack && std::fabs(currentRoll) > Pi / 2 ? -delta : delta;
}

ControlSignal AircraftControlModule::ReturnPitchToNeutral() const {
    return {-0.1f * _aircraft->AircraftInput().Pitch(), 0, 0};
}

ControlSignal AircraftControlModule::CalculateAoaRestrictor(float criticalAoaProximity) {
    return {-0.04f * criticalAoaProximity, 0, 0};
}

ControlSignal AircraftControlModule::CalculateKeepAltitude() {
    const FlightParameters& parameters = _aircraft->FlightParameters();
    const float sinking = parameters.AirSpeed.y, pace = std::fabs(sinking);
    const float slowness = 1 + 0.5f * pace;
    const float wanted =
        AirMathf::SmoothedLinear2(0.5f * sinking, 0.3f / slowness + 0.2f, 2 / slowness + 1, MAX_CLIMB_ACCELERATION);
    // A difference over one fixed step, so this must run once per physics step. The first call
    // compares with a climb of 0.
    const float acceleration = (-sinking - _previousClimb) / Time::FixedStep;
    _previousClimb = -sinking;
    const float pitch = AirMathf::ClampAround(pace * (wanted - acceleration) * 0.00001f, 0.03f);
    const bool isInverted = std::fabs(parameters.CourseRotation.z) > Pi / 2;
    return {isInverted ? -pitch : pitch, 0, 0};
}

float AircraftControlModule::AutoThrottle(float desiredThrottle) {
    const float speed = _aircraft->FlightParameters().SpeedModulo;
    // Stored before the early return, so that the acceleration is right when the desired throttle
    // drops below 1 again. Below 1 it stands for a share of the normal speed: 0.5 of 350 aims at
    // 175 m/s.
    const float previousSpeed = std::exchange(_previousSpeedModulo, speed);
    if (desiredThrottle >= 1) return desiredThrottle - _aircraft->AircraftInput().Throttle();
    const float wanted = AirMathf::SmoothedLinear2(_autoThrottleNormalizedSpeed * desiredThrottle - speed, 0.4f, 0.2f,
                                                   std::numeric_limits<float>::max());
    return AirMathf::ClampAround((wanted - (speed - previousSpeed) / Time::FixedStep) * 0.001f, 0.03f);
}

float AircraftControlModule::GetStallSpeedProximity() const {
    const FlightParameters& parameters = _aircraft->FlightParameters();
    // Grows with the distance from the stall: 0 at stall speed or slower, 1 from 2.5 times that
    // speed. A stall speed of 60 and a speed of 105 give 0.5.
    return Clamp01((parameters.SpeedModulo - parameters.StallSpeed) / (1.5f * parameters.StallSpeed));
}

float AircraftControlModule::DirectCriticalAngleRestrictor(float controlValue) const {
    const FlightParameters& parameters = _aircraft->FlightParameters();
    // Limits only the positive side. With the default curve, twice the stall speed allows up to
    // 0.7. The curve must not fall below -1, since clamp needs its bounds in order.
    return std::clamp(controlValue, -1.0f, _pitchRestrictor.At(parameters.SpeedModulo / parameters.StallSpeed));
}

}  // namespace Corvane::Aldrix
