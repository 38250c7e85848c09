#pragma once

#include "flight/AircraftControlModule.h"

// What the cockpits of test scenes show.

namespace Corvane::Aldrix::Test {

/// A text that blinks while there is danger.
class BlinkingWarning : public Component {
public:
    void OnFrame() override;
    static void Describe(Type<BlinkingWarning>& type);

protected:
    virtual bool IsInDanger(const FlightParameters& flight) const = 0;

private:
    Ref<PhysicalAircraft> _aircraft;
    float _blinkInterval = 0.3f;
    float _nextBlink = 0;
    Ref<Text> _text;
};

class AttackAngleWarning : public BlinkingWarning {
public:
    using Base = BlinkingWarning;

protected:
    bool IsInDanger(const FlightParameters& flight) const override {
        return flight.AngleOfAttack > flight.CriticalAngleOfAttack;
    }
};

class LowSpeedWarning : public BlinkingWarning {
public:
    using Base = BlinkingWarning;
    static void Describe(Type<LowSpeedWarning>& type) { type.Fields<&LowSpeedWarning::_lowSpeed>(); }

protected:
    bool IsInDanger(const FlightParameters& flight) const override { return flight.SpeedModulo < _lowSpeed; }

private:
    float _lowSpeed = 0;  // m/s
};

/// A gauge with an arrow for the speed and one for the speed that the throttle asks for.
class Speedometer : public Component {
public:
    void OnStart() override;
    void OnFrame() override;
    static void Describe(Type<Speedometer>& type);

private:
    void Point(SceneObject& arrow, float speed) const;

    Ref<PhysicalAircraft> _aircraft;
    Ref<AircraftControlModule> _autopilot;
    Ref<SceneObject> _arrow, _arrowDirector;
    float _maxAngleRadians = 0;   // how far the arrow turns
    float _maxSpeedGauge = 1;     // and at which speed, m/s
    float _zeroAngleRadians = 0;  // where it stands at the start
    float _radianPerUnit = 0;
};

}  // namespace Corvane::Aldrix::Test
