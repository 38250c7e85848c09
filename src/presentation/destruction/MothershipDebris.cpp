#include "presentation/destruction/MothershipDebris.h"

#include "engine/scene/Time.h"

namespace Corvane::Falvora::Effects {

void MothershipDebris::Describe(Type<MothershipDebris>& type) {
    using Self = MothershipDebris;
    type.Fields<&Self::_fallAcceleration, &Self::_maxFallVelocity, &Self::_rotationAcceleration,
                &Self::_maxRotationVelocity, &Self::_rotateAround>();
}

void MothershipDebris::OnStart() {
    if (_rotateAround != ZeroVector) _globalAxis = Normalize(Inverse(Object().Rotation()) * _rotateAround);
}

void MothershipDebris::OnStep() {
    _velocity = std::min(_velocity + Time::FixedStep * _fallAcceleration, _maxFallVelocity);
    _rotationVelocity = std::min(_rotationVelocity + Time::FixedStep * _rotationAcceleration, _maxRotationVelocity);
    Object().SetPose(Object().Position() - Object().Up() * (Time::FixedStep * _velocity),
                     FromAxisDegrees(_globalAxis, Time::FixedStep * _rotationVelocity) * Object().Rotation());
}

}  // namespace Corvane::Falvora::Effects
