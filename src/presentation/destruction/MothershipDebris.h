#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

/// Lets a piece of a mothership sink and keel over, slowly at first.
class MothershipDebris : public Component {
public:
    void OnStart() override;
    void OnStep() override;
    static void Describe(Type<MothershipDebris>& type);

private:
    float _fallAcceleration = 9.81f, _maxFallVelocity = 50;
    float _rotationAcceleration = 0.00001f, _maxRotationVelocity = 0.00001f;  // in degrees
    Vector3 _rotateAround = Axis::Forward;

    float _velocity = 0, _rotationVelocity = 0;
    Vector3 _globalAxis = Axis::Forward;
};

}  // namespace Corvane::Falvora::Effects
