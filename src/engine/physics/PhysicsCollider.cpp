#include "engine/physics/PhysicsCollider.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/PhysicsBody.h"

namespace Kite {

PhysicsCollider::PhysicsCollider(PhysicsWorld& world) : _world(world), _id(world.NextId()) {}

PhysicsCollider::~PhysicsCollider() {
    SetEnabled(false);
    SetBody(nullptr);
    _world.Forget(*this);
}

void PhysicsCollider::Change(const auto& change) {
    TakeOut();
    change();
    if (_isEnabled) PutIn();
}

void PhysicsCollider::SetShape(CollisionShape::Shared shape, const Vector3& scale) {
    if (!IsFinite(scale)) {
        Log::Error("A collider's scale must be finite; the change is refused");
        return;
    }
    Change([&] {
        _form = std::move(shape);
        _scale = scale;
    });
}

void PhysicsCollider::SetBody(PhysicsBody* body) {
    if (body == _body) return;
    Change([&] {
        if (_body) std::erase(_body->_colliders, this);
        _body = body;
        if (_body) _body->_colliders.push_back(this);
    });
}

void PhysicsCollider::SetPose(const Vector3& position, const Quaternion& rotation) {
    if (!IsFinite(position) || !IsFinite(rotation)) {
        Log::Error("A collider's pose must be finite; the change is refused");
        return;
    }
    if (_isIn && !_body && _movedInStep != _world._stepCount) {
        _movedInStep = _world._stepCount;
        _positionBefore = _position;
    }
    _position = position;
    _rotation = Normalize(rotation);
    if (!_isIn) return;
    if (IsObject()) {
        MoveObject();
    } else {
        _body->MovePart(*this);
    }
}

void PhysicsCollider::SetLayer(int layer) {
    if (layer == _layer) return;
    Change([&] { _layer = std::clamp(layer, 0, 31); });
}

void PhysicsCollider::SetTrigger(bool isTrigger) {
    if (isTrigger == _isTrigger) return;
    Change([&] { _isTrigger = isTrigger; });
}

void PhysicsCollider::SetEnabled(bool isEnabled) {
    if (isEnabled == _isEnabled) return;
    Change([&] { _isEnabled = isEnabled; });
}

void PhysicsCollider::PutIn() {
    if (!_form) return;
    _isIn = true;
    _movedInStep = 0;
    _shape = _form->Build(_scale, _body != nullptr);
    _shape->setUserPointer(this);
    if (!IsObject()) {
        _body->Rebuild();
        return;
    }
    _object = std::make_unique<btCollisionObject>();
    _object->setCollisionShape(_shape.get());
    _object->setUserIndex(static_cast<int>(PhysicsOwner::Collider));
    _object->setUserPointer(this);
    if (_isTrigger)
        _object->setCollisionFlags(_object->getCollisionFlags() | btCollisionObject::CF_NO_CONTACT_RESPONSE);
    if (_shape->getShapeType() == TERRAIN_SHAPE_PROXYTYPE) {
        _object->setCollisionFlags(_object->getCollisionFlags() | btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK);
    }
    _object->forceActivationState(ISLAND_SLEEPING);  // its box is renewed when it moves, not in every step
    _object->setFriction(SurfaceFriction);
    MoveObject();
    _world._engine->dynamics.addCollisionObject(_object.get(), EveryGroup, EveryGroup);
}

void PhysicsCollider::TakeOut() {
    if (!_isIn) return;
    _isIn = false;
    if (_object) {
        _world._engine->dynamics.removeCollisionObject(_object.get());
        _object.reset();
    } else {
        _body->Rebuild();  // lets go of the shape first
    }
    _shape.reset();
}

void PhysicsCollider::GetWorldPose(Vector3& position, Quaternion& rotation) const {
    position = _body ? _body->_position + _body->_rotation * _position : _position;
    rotation = _body ? _body->_rotation * _rotation : _rotation;
}

void PhysicsCollider::MoveObject() {
    Vector3 position;
    Quaternion rotation;
    GetWorldPose(position, rotation);
    _object->setWorldTransform(ToBullet(position + rotation * _form->Offset(), rotation));
    if (_object->getBroadphaseHandle()) _world._engine->dynamics.updateSingleAabb(_object.get());
}

Vector3 PhysicsCollider::VelocityAt(const Vector3& point) const {
    if (_body) return _body->_velocityBefore + Cross(_body->_turningBefore, point - _body->_centerBefore);
    if (_movedInStep != _world._stepCount || !(_world._lastStep > 0)) return ZeroVector;
    return (_position - _positionBefore) / _world._lastStep;
}

Bounds PhysicsCollider::WorldBounds() const {
    Vector3 position;
    Quaternion rotation;
    GetWorldPose(position, rotation);
    return BoundsAt(position, rotation);
}

Bounds PhysicsCollider::BoundsAt(const Vector3& position, const Quaternion& rotation) const {
    if (!_form) return {position, ZeroVector};
    const auto spare = _shape ? nullptr : _form->Build(_scale, _body != nullptr);
    btVector3 lowest, highest;
    (_shape ? *_shape : *spare).getAabb(ToBullet(position + rotation * _form->Offset(), rotation), lowest, highest);
    return Bounds::Between(FromBullet(lowest), FromBullet(highest));
}

}  // namespace Kite
