#pragma once

#include "core/Namespaces.h"

namespace Corvane::Aldrix {

/// What the engines of one type of aircraft can do together. Forces are in newtons.
class EngineData {
public:
    float AfterburnerForce() const { return _afterburnerForce; }
    void SetAfterburnerForce(float force) { _afterburnerForce = force; }
    float MaxForce() const { return _maxForce; }
    void SetMaxForce(float force) { _maxForce = force; }
    float MinimalForce() const { return _minimalForce; }
    /// The aircraft has two `Engine`s, which share the force. All others have one, however many nozzles are shown.
    bool TwinEngine() const { return _twinEngine; }

    // How far the nozzles swivel, in degrees.
    float XAngle() const { return _xAngle; }
    float YAngle() const { return _yAngle; }

    /// How much of its force an engine still has at this altitude, 0 to 1.
    float EvaluateEngineForce(float altitude) const;
    void SetOptimalAltitude(float altitude) { _optimalAltitude = altitude; }
    void SetPerformanceFaloff(float falloff) { _performanceFalloff = falloff; }

    static void Describe(Type<EngineData>& type);

private:
    float _afterburnerForce = 0, _maxForce = 0, _minimalForce = 0;
    bool _twinEngine = false;
    float _xAngle = 0, _yAngle = 0;
    float _optimalAltitude = 2000;     // full force up to there
    float _performanceFalloff = 2000;  // and none this much higher
};

}  // namespace Corvane::Aldrix
