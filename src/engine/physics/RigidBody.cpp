#include "engine/physics/RigidBody.h"

#include <algorithm>

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/World.h"

namespace Kite {

RigidBody::~RigidBody() {
    if (_physics) std::erase(_physics->_bodies, this);
}

void RigidBody::Describe(Type<RigidBody>& type) {
    type.Field<&RigidBody::_mass>("mass");
    type.Field<&RigidBody::_drag>("drag");
    type.Field<&RigidBody::_angularDrag>("angularDrag");
    type.Field<&RigidBody::_usesGravity>("usesGravity");
    type.Field<&RigidBody::_isKinematic>("isKinematic");
    type.Field<&RigidBody::_isRotationFrozen>("isRotationFrozen");
    type.Field<&RigidBody::_isContinuous>("isContinuous");
    type.Field<&RigidBody::_isReporting>("isReporting");
    type.Field<&RigidBody::_isInterpolated>("isInterpolated");
}

PhysicsBody& RigidBody::Body() const {
    if (!_body) {
        _physics = Physics::Of(GetWorld());
        _body = std::make_unique<PhysicsBody>(_physics->_space);
        SetUp(*_body);
    }
    return *_body;
}

void RigidBody::SetUp(PhysicsBody& body) const {
    body.SetMass(_mass);
    body.SetDrag(_drag);
    body.SetAngularDrag(_angularDrag);
    body.SetUsesGravity(_usesGravity);
    body.SetKinematic(_isKinematic);
    body.SetRotationFrozen(_isRotationFrozen);
    body.SetContinuous(_isContinuous);
    body.SetReporting(_isReporting);
}

void RigidBody::OnEnable() {
    _isOn = true;
    Followed().SetEnabled(true);
    _physics->_bodies.push_back(this);
    ClaimColliders();
}

void RigidBody::OnDisable() {
    _isOn = false;
    if (!_physics) return;
    std::erase(_physics->_bodies, this);
    ClaimColliders();
    _body->SetEnabled(false);
}

/// Those below find their body anew.
void RigidBody::ClaimColliders() {
    for (Collider* collider : Object().GetAllBelow<Collider>(true)) {
        if (!collider->_collider) continue;
        collider->FindBody();
        collider->Follow();
    }
}

PhysicsBody& RigidBody::Followed() const {
    Follow();
    return *_body;
}

/// Goes where its object was put since they last agreed.
void RigidBody::Follow() const {
    PhysicsBody& body = Body();
    const SceneObject& object = Object();
    if (object.PoseVersion() == _seenVersion) return;
    const Vector3 position = object.Position();
    const Quaternion rotation = object.Rotation();
    // What wasn't written is only shown a little behind the body.
    if (position != _shownPosition || _seenVersion == 0) body.SetPosition(position);
    if (rotation != _shownRotation || _seenVersion == 0) body.SetRotation(rotation);
    _shownPosition = position;
    _shownRotation = rotation;
    _seenVersion = object.PoseVersion();
}

void RigidBody::Show(const Vector3& position, const Quaternion& rotation) const {
    SceneObject& object = Object();
    object.SetPose(position, rotation);
    _shownPosition = object.Position();
    _shownRotation = object.Rotation();
    _seenVersion = object.PoseVersion();
}

void RigidBody::SetPosition(const Vector3& position) {
    Followed().SetPosition(position);
    Show(_body->Position(), _shownRotation);
}

void RigidBody::SetRotation(const Quaternion& rotation) {
    Followed().SetRotation(rotation);
    Show(_shownPosition, _body->Rotation());
}

void RigidBody::SetMass(float mass) {
    Body().SetMass(mass);
    _mass = _body->Mass();
}

void RigidBody::SetDrag(float drag) {
    Body().SetDrag(drag);
    _drag = _body->Drag();
}

void RigidBody::SetAngularDrag(float drag) {
    Body().SetAngularDrag(drag);
    _angularDrag = _body->AngularDrag();
}

void RigidBody::SetUsesGravity(bool usesGravity) {
    _usesGravity = usesGravity;
    Body().SetUsesGravity(usesGravity);
}

void RigidBody::SetKinematic(bool isKinematic) {
    _isKinematic = isKinematic;
    Body().SetKinematic(isKinematic);
}

void RigidBody::SetRotationFrozen(bool isFrozen) {
    _isRotationFrozen = isFrozen;
    Body().SetRotationFrozen(isFrozen);
}

void RigidBody::SetContinuous(bool isContinuous) {
    _isContinuous = isContinuous;
    Body().SetContinuous(isContinuous);
}

void RigidBody::SetReporting(bool isReporting) {
    _isReporting = isReporting;
    Body().SetReporting(isReporting);
}

}  // namespace Kite
