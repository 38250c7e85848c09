#include "flight/debug/TestPhysics.h"

#include "engine/physics/RigidBody.h"
#include "flight/debug/DebugLines.h"

namespace Corvane::Aldrix::Test {

static const NameId ForceGraph{"force"}, ViscosityGraph{"visc"}, SpeedGraph{"angs"}, AccelerationGraph{"anga"};

void TestPhysics::Describe(Type<TestPhysics>& type) {
    using Self = TestPhysics;
    type.Fields<&Self::_intertialMoment, &Self::_rotationalViscosityResistance, &Self::_aip, &Self::_arm,
                &Self::_upShift, &Self::_force, &Self::_stopRotation, &Self::_stopForce>();
}

void TestPhysics::OnCreate() {
    _rigidbody = Get<RigidBody>();
    _graphs = &GraphOverlay::Of(GetWorld());
    _graphs->Define(ForceGraph, {.label = "force moment", .most = 100, .group = 0, .color = {0, 1, 1}});
    _graphs->Define(ViscosityGraph, {.label = "viscosity moment", .most = 100, .group = 0, .color = {1, 0.92f, 0}});
    _graphs->Define(SpeedGraph, {.label = "angular speed r/s", .most = 4, .group = 1, .color = {0, 1, 0}});
    _graphs->Define(AccelerationGraph, {.label = "angular accel r/s", .most = 4, .group = 1, .color = {1, 0, 0}});
}

Vector3 TestPhysics::ForcePoint() const {
    return _rigidbody->Position() + _rigidbody->Rotation() * Vector3(_arm, _upShift, 0);
}

void TestPhysics::OnStep() {
    if (!_rigidbody || !_graphs) return;
    _rigidbody->SetInertia(_intertialMoment);
    if (!_stopForce) _rigidbody->AddForceAt(_rigidbody->Rotation() * Axis::Forward * _force, ForcePoint());

    const Vector3 angularVelocity = _rigidbody->AngularVelocity();
    const Vector3 acceleration = (angularVelocity - _previousAngularVelocity) / Time::FixedStep;
    _previousAngularVelocity = angularVelocity;
    _graphs->Plot(ForceGraph, _force * std::hypot(_upShift, _arm));
    _graphs->Plot(SpeedGraph, Length(angularVelocity));
    _graphs->Plot(AccelerationGraph, Length(acceleration));

    if (_stopRotation) _rigidbody->SetAngularVelocity(ZeroVector);
    ApplyViscosityResistance();
}

void TestPhysics::ApplyViscosityResistance() {
    const Quaternion rotation = _rigidbody->Rotation();
    const Vector3 speed = Inverse(rotation) * _rigidbody->AngularVelocity();
    const Vector3 against = -Normalize(speed);
    Vector3 side = Normalize(Cross(against, Axis::Up));
    if (side == ZeroVector) side = Normalize(Cross(against, Axis::Right));

    const float resistance = Dot(glm::abs(against), _rotationalViscosityResistance);
    const float magnitude = LengthSquared(speed) * resistance * 1.27f * 0.5f;
    _viscosityPoint = _rigidbody->Position() + rotation * side;
    _viscosityForce = rotation * Cross(against, side) * magnitude;
    _rigidbody->AddForceAt(_viscosityForce, _viscosityPoint);
    _graphs->Plot(ViscosityGraph, Length(_viscosityForce));
}

/// The force, the turn and the resistance as lines.
void TestPhysics::Show(Frame& frame) {
    if (!_rigidbody) return;
    const DebugLines lines{frame, Object().Layer()};
    lines.Line(ForcePoint(), _rigidbody->Rotation() * Axis::Forward, {1, 0.92f, 0});
    lines.Line(_rigidbody->Position(), _previousAngularVelocity, {0, 1, 0});
    lines.Line(_viscosityPoint, _viscosityForce, {1, 0, 0});
}

}  // namespace Corvane::Aldrix::Test
