#include "engine/physics/Collider.h"

#include <algorithm>

#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/World.h"

namespace Kite {

namespace {

/// Exactly the same for the same object however it is turned, other than the lengths of its axes in the world.
Vector3 ScaleInWorld(const SceneObject& object) {
    Vector3 scale = object.LocalScale();
    for (const SceneObject* above = object.Parent(); above; above = above->Parent()) scale *= above->LocalScale();
    return scale;
}

}  // namespace

Collider::~Collider() {
    if (_physics) std::erase(_physics->_colliders, this);
}

void Collider::Describe(Type<Collider>& type) {
    type.Field<&Collider::_center>("center");
    type.Field<&Collider::_isTrigger>("isTrigger");
}

void Collider::OnEnable() {
    _physics = Physics::Of(GetWorld());
    _collider = std::make_unique<PhysicsCollider>(_physics->_space);
    _collider->component = this;
    _isPlacedInBody = false;
    _collider->SetTrigger(_isTrigger);
    _collider->SetLayer(Object().Layer());
    FindBody();
    _seenScale = ScaleInWorld(Object());
    _collider->SetShape(MakeShape(), _seenScale);
    _seenVersion = 0;
    Follow();
    _collider->SetEnabled(true);
    _physics->_colliders.push_back(this);
}

void Collider::OnDisable() {
    if (!_physics) return;
    std::erase(_physics->_colliders, this);
    _physics->TellTriggerings(_physics->_space.LeaveTriggers(*_collider));
    _collider.reset();
    _physics.reset();
    _body = nullptr;
}

void Collider::SetTrigger(bool isTrigger) {
    _isTrigger = isTrigger;
    if (_collider) _collider->SetTrigger(isTrigger);
}

void Collider::ShapeHasChanged() {
    if (!_collider) return;
    _collider->SetShape(MakeShape(), _seenScale);
    _seenVersion = 0;
    Follow();
}

Bounds Collider::WorldBounds() const {
    const Vector3 position = Object().Position();
    const Quaternion rotation = Object().Rotation();
    if (!_collider) return {position, ZeroVector};
    return _collider->BoundsAt(position + rotation * (_center * _seenScale), rotation);
}

void Collider::FindBody() {
    _seenParent = Object().Parent();
    _seenRoot = &Object().Root();
    RigidBody* found = nullptr;
    for (const SceneObject* object = &Object(); object && !found; object = object->Parent()) {
        found = object->Get<RigidBody>();
        if (found && !found->_isOn) found = nullptr;
    }
    if (found == _body.Get() && (found != nullptr) == (_collider->Body() != nullptr)) return;
    _body = found;
    _collider->SetBody(found ? found->_body.get() : nullptr);
    _isPlacedInBody = false;
    _seenVersion = 0;
}

/// Goes where its object went.
void Collider::Follow() {
    SceneObject& object = Object();
    if (_collider->Layer() != object.Layer()) _collider->SetLayer(object.Layer());
    if (object.PoseVersion() == _seenVersion) return;
    if (object.Parent() != _seenParent || &object.Root() != _seenRoot) FindBody();

    const Vector3 position = object.Position();  // only what has been read tells of its next move
    _seenVersion = object.PoseVersion();
    const Vector3 scale = ScaleInWorld(object);
    if (scale != _seenScale) {
        _seenScale = scale;
        _collider->SetShape(MakeShape(), scale);
    }
    if (_body) {
        FollowInBody();
    } else {
        const Quaternion rotation = object.Rotation();
        _collider->SetPose(position + rotation * (_center * scale), rotation);
    }
}

/// From the places of the objects in between alone, so that it stays the same while the body moves.
void Collider::FollowInBody() {
    Vector3 position = _center;
    Quaternion rotation = NoRotation;
    const SceneObject* const body = &_body->Object();
    for (const SceneObject* object = &Object(); object && object != body; object = object->Parent()) {
        position = object->LocalPosition() + object->LocalRotation() * (position * object->LocalScale());
        rotation = object->LocalRotation() * rotation;
    }
    position *= ScaleInWorld(*body);
    if (_isPlacedInBody && position == _positionInBody && rotation == _rotationInBody) return;
    _isPlacedInBody = true;
    _positionInBody = position;
    _rotationInBody = rotation;
    _collider->SetPose(position, rotation);
}

void BoxCollider::SetBox(const Vector3& center, const Vector3& size) {
    _center = center;
    _size = size;
    ShapeHasChanged();
}

void BoxCollider::Describe(Type<BoxCollider>& type) {
    type.Field<&BoxCollider::_size>("size");
}

void SphereCollider::SetSphere(const Vector3& center, float radius) {
    _center = center;
    _radius = radius;
    ShapeHasChanged();
}

void SphereCollider::Describe(Type<SphereCollider>& type) {
    type.Field<&SphereCollider::_radius>("radius");
}

void CapsuleCollider::SetCapsule(const Vector3& center, float radius, float height, Along axis) {
    _center = center;
    _radius = radius;
    _height = height;
    _axis = axis;
    ShapeHasChanged();
}

void CapsuleCollider::Describe(Type<CapsuleCollider>& type) {
    type.Field<&CapsuleCollider::_radius>("radius");
    type.Field<&CapsuleCollider::_height>("height");
    type.Field<&CapsuleCollider::_axis>("axis");
}

}  // namespace Kite
