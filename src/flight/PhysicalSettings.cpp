/*
 * Turns a few headline figures of an aircraft into the coefficients that the flight model needs,
 * and works back from coefficients to top speed and time to gain speed. Both directions rest on
 * the same balance: at top speed thrust equals drag, at stall speed lift equals weight.
 */
#include "flight/PhysicalSettings.h"

#include "flight/AircraftCalculations.h"

namespace Corvane::Aldrix {

void PhysicalSettings::Describe(Type<PhysicalSettings>& type) {
    type.Fields<&PhysicalSettings::_rotationalViscosityResistance, &PhysicalSettings::_dragProjections,
                &PhysicalSettings::_inertialMoment, &PhysicalSettings::_mass, &PhysicalSettings::_screenEffect,
                &PhysicalSettings::_rollSpeed, &PhysicalSettings::_screenEffectLayers, &PhysicalSettings::_soundBarrier,
                &PhysicalSettings::_soundBarrierPeak, &PhysicalSettings::_wings, &PhysicalSettings::_stabilizer,
                &PhysicalSettings::_ailerons, &PhysicalSettings::_elevator, &PhysicalSettings::_rudder,
                &PhysicalSettings::_airBrake, &PhysicalSettings::_engine>();
}

void PhysicalSettings::Initialize() {
    _wings.Initialize();
    // Starts from nothing, so that initializing again doesn't keep layers that have left the list.
    _screenEffectMask = 0;
    for (const std::string& layer : _screenEffectLayers) _screenEffectMask |= Layers::MaskOf({layer});
}

void PhysicalSettings::FitTo(const AircraftStatistics& statistics) {
    using namespace AircraftCalculations;
    constexpr float CruiseOverStall = 3;  // at this many times the stall speed it flies level without raising its nose
    const float force = statistics.EngineThrustForce;

    SetSoundBarrierPeak(statistics.SoundBarrier);
    SetHalvingAltitude(statistics.HalvingAltitude);
    SetMass(statistics.Mass);

    const float fullDrag = CalculateFullCoefficient(force, statistics.Speed, 0);
    SetMaxEngineForce(force);
    // The afterburner's factor applies to the speed, not the force. As drag grows with the square
    // of speed, 1.2 times the speed takes 1.44 times the thrust.
    SetMaxEngineAfterburnerForce(CalculateAerodynamicForce(statistics.Speed * statistics.AfterburnerCoef, fullDrag, 0));
    const float authoredSurface = GetDragProjection(Axis::Forward).Surface;
    // Coefficient times surface is what must come out right, so any positive surface will do; 1
    // avoids a division by zero.
    const float dragSurface = authoredSurface > 0 ? authoredSurface : 1;
    SetDragProfile({dragSurface, fullDrag / dragSurface});

    const float weight = statistics.Mass * 9.81f;
    const float stallSpeed = CalculateSpeed(weight, statistics.LiftFullCoef, 0);
    SetCriticalLiftCoef(statistics.LiftFullCoef / _wings.GetWingsSuface());
    // Lift grows with the square of speed, so at three times the stall speed a ninth of the
    // critical coefficient carries the weight.
    SetCruiseLiftCoef(CalculateFullCoefficient(weight, CruiseOverStall * stallSpeed, 0) / _wings.GetWingsSuface());
}

float PhysicalSettings::GetMaxSpeed(bool afterburnersOn, float additionalDrag) const {
    using namespace AircraftCalculations;
    const float density = CalculateAirDensity(0), speedOfSound = SpeedOfSound(0);
    const float force = GetMaxThrottle(afterburnersOn);
    const DragProjection front = GetDragProjection(-Axis::Forward);
    const float fullDrag = std::max(additionalDrag + front.Coefficient * front.Surface, 0.0f);
    const float speed = std::sqrt(2 * force / (density * fullDrag));

    const auto dragAt = [&](float tried) {
        return 0.5f * density * fullDrag * tried * tried * GetSoundBarrierAt(tried / speedOfSound);
    };
    // The first guess leaves the sound barrier out and stands if thrust still suffices with it.
    // Without any drag the guess is infinite and the drag NaN; the negated comparison returns then
    // too.
    if (speed <= SOUND_BARRIER_M1_SPD || !(dragAt(speed) > force)) return speed;

    float low = SOUND_BARRIER_M1_SPD, high = speed;
    // Each round halves the range, so 16 of them narrow 320 m/s down to about 0.005.
    for (int i = 0; i < 16; i++) {
        const float middle = low + (high - low) * 0.5f;
        (dragAt(middle) < force ? low : high) = middle;
    }
    return low + (high - low) * 0.5f;
}

float PhysicalSettings::GetGainingSpeedTime(float speed, float additionalDrag, bool afterburnersOn) const {
    const DragProjection front = GetDragProjection(-Axis::Forward);
    const float fullDrag = additionalDrag + front.Coefficient * front.Surface;
    const float push = GetMaxThrottle(afterburnersOn) / _mass;
    const float resistance = 0.5f * AircraftCalculations::CalculateAirDensity(200) * fullDrag / _mass;
    if (speed == 0) return 0;
    if (resistance <= 0) return push > 0 ? speed / push : -1;
    // From standstill, with thrust against drag that grows with v². A push of 10 and a resistance
    // of 0.001 level off at 100 m/s; reaching 50 is a share of 0.5 and takes 5 * ln(3), about 5.5
    // s. A speed beyond the limit gives -1.
    const float share = speed * std::sqrt(resistance / push);  // of the speed that is never quite reached
    if (1 - share < 0) return -1;
    return 0.5f / std::sqrt(resistance * push) * std::log((1 + share) / (1 - share));
}

void PhysicalSettings::SetHalvingAltitude(float altitude) {
    _engine.SetPerformanceFaloff(2000);
    // The given height lies half the falloff above the optimum: 5000 gives 4000, and anything
    // under 1000 gives 0.
    _engine.SetOptimalAltitude(std::max(altitude - 1000, 0.0f));
}

}  // namespace Corvane::Aldrix
