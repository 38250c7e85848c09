#include "engine/physics/Collider.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/physics/Bullet.h"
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

Collider::Collider() = default;

Collider::~Collider() {
    Leave();
}

void Collider::Describe(Type<Collider>& type) {
    type.Fields<&Collider::_center, &Collider::_isTrigger>();
}

void Collider::OnEnable() {
    _physics = Physics::Of(GetWorld());
    _physics->_colliders.push_back(this);
    _id = _physics->NextId();
    _layer = Object().Layer();
    _scale = ScaleInWorld(Object());
    FindBody();
    ShapeHasChanged();
    _seenVersion = Object().PoseVersion();
}

void Collider::OnDisable() {
    if (_physics) _physics->TellTriggerings(_physics->LeaveTriggers(*this));
    Leave();
}

void Collider::Leave() {
    if (!_physics) return;
    TakeOut();
    _form.reset();
    if (_body) std::erase(_body->_colliders, this);
    _body = nullptr;
    std::erase(_physics->_colliders, this);
    _physics->Forget(*this);
    _physics.reset();
}

// ---- its form ----

void Collider::ShapeHasChanged() {
    if (!_physics) return;
    Change([this] {
        _form = MakeShape();
        _pose = FindPose();
    });
}

void Collider::SetTrigger(bool isTrigger) {
    if (isTrigger != _isTrigger) Change([&] { _isTrigger = isTrigger; });
}

Bounds Collider::WorldBounds() const {
    const Vector3 position = Object().Position();
    const Quaternion rotation = Object().Rotation();
    if (!_shape) return {position, ZeroVector};
    btVector3 lowest, highest;
    const Vector3 center = position + rotation * (_center * _scale);
    _shape->getAabb(ToBullet(center + rotation * _form->Offset(), rotation), lowest, highest);
    return Bounds::Between(FromBullet(lowest), FromBullet(highest));
}

// ---- its place in the physics: part of a body's form, or an object of its own ----

void Collider::Change(const auto& change) {
    TakeOut();
    change();
    PutIn();
}

void Collider::PutIn() {
    if (!_form) return;
    _movedInStep = 0;
    _shape = _form->Build(_scale, _body != nullptr);
    _shape->setUserPointer(this);
    if (_body && !_isTrigger) return _body->Rebuild();

    _object = std::make_unique<btCollisionObject>();
    _object->setCollisionShape(_shape.get());
    _object->setUserIndex(int(PhysicsOwner::Collider));
    _object->setUserPointer(this);
    if (_isTrigger)
        _object->setCollisionFlags(_object->getCollisionFlags() | btCollisionObject::CF_NO_CONTACT_RESPONSE);
    if (_shape->getShapeType() == TERRAIN_SHAPE_PROXYTYPE) {
        _object->setCollisionFlags(_object->getCollisionFlags() | btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK);
    }
    _object->forceActivationState(ISLAND_SLEEPING);  // its box is renewed when it moves, not in every step
    _object->setFriction(SurfaceFriction);
    MoveObject();
    _physics->_engine->dynamics.addCollisionObject(_object.get(), EveryGroup, EveryGroup);
}

void Collider::TakeOut() {
    if (!_shape) return;
    const std::unique_ptr<btCollisionShape> shape = std::move(_shape);  // goes when nobody uses it any more
    if (_object) {
        _physics->_engine->dynamics.removeCollisionObject(_object.get());
        _object.reset();
    } else {
        _body->Rebuild();
    }
}

void Collider::MoveObject() {
    _object->setWorldTransform(PhysicsInternals::PoseOf(*this));
    if (_object->getBroadphaseHandle()) _physics->_engine->dynamics.updateSingleAabb(_object.get());
}

// ---- its object ----

void Collider::FindBody() {
    _seenParent = Object().Parent();
    _seenRoot = &Object().Root();
    RigidBody* found = nullptr;
    for (const SceneObject* object = &Object(); object && !found; object = object->Parent()) {
        found = object->Get<RigidBody>();
        if (found && !found->_isOn) found = nullptr;
    }
    if (found == _body) return;
    Change([&] {
        if (_body) std::erase(_body->_colliders, this);
        _body = found;
        if (_body) _body->_colliders.push_back(this);
        _pose = FindPose();
    });
}

/// Its body goes; it stays where it is.
void Collider::StandAlone() {
    Change([this] {
        _pose = WorldPose();
        std::erase(_body->_colliders, this);
        _body = nullptr;
    });
}

/// Goes where its object went.
void Collider::Follow() {
    SceneObject& object = Object();
    if (_layer != object.Layer()) Change([&] { _layer = object.Layer(); });
    if (object.PoseVersion() == _seenVersion) return;
    if (object.Parent() != _seenParent || &object.Root() != _seenRoot) FindBody();

    const Vector3 scale = ScaleInWorld(object);
    if (scale != _scale && IsFinite(scale)) Change([&] { _scale = scale; });
    Move(FindPose());
    _seenVersion = object.PoseVersion();
}

/// Within a body from the places of the objects in between alone, so that it stays the same while that moves.
Pose Collider::FindPose() const {
    Pose pose{Object().Position(), Object().Rotation()};  // only what has been read tells of its next move
    if (_body) {
        pose = {_center, NoRotation};
        const SceneObject* const body = &_body->Object();
        for (const SceneObject* object = &Object(); object && object != body; object = object->Parent()) {
            pose.position = object->LocalPosition() + object->LocalRotation() * (pose.position * object->LocalScale());
            pose.rotation = object->LocalRotation() * pose.rotation;
        }
        pose.position *= ScaleInWorld(*body);
    } else {
        pose.position += pose.rotation * (_center * _scale);
    }
    if (IsFinite(pose.position) && IsFinite(pose.rotation)) return {pose.position, Normalize(pose.rotation)};
    Log::Error("A collider's place must be finite; it stays where it was");
    return _pose;
}

void Collider::Move(const Pose& pose) {
    if (_body && pose.position == _pose.position && pose.rotation == _pose.rotation) return;
    if (_object && !_body && _movedInStep != _physics->_stepCount) {
        _movedInStep = _physics->_stepCount;
        _positionBefore = _pose.position;
    }
    _pose = pose;
    if (_object) {
        MoveObject();
    } else if (_shape) {
        _body->MovePart(*this);
    }
}

Pose Collider::WorldPose() const {
    if (!_body) return _pose;
    return {_body->_pose.position + _body->_pose.rotation * _pose.position, _body->_pose.rotation * _pose.rotation};
}

/// As the last step began; of one that is moved by hand, the way since the step before.
Vector3 Collider::VelocityAt(const Vector3& point) const {
    if (_body) return _body->_velocityBefore + Cross(_body->_turningBefore, point - _body->_centerBefore);
    if (_movedInStep != _physics->_stepCount || !(_physics->_lastStep > 0)) return ZeroVector;
    return (_pose.position - _positionBefore) / _physics->_lastStep;
}

// ---- the forms ----

void BoxCollider::SetBox(const Vector3& center, const Vector3& size) {
    _center = center;
    _size = size;
    ShapeHasChanged();
}

void BoxCollider::Describe(Type<BoxCollider>& type) {
    type.Fields<&BoxCollider::_size>();
}

void SphereCollider::SetSphere(const Vector3& center, float radius) {
    _center = center;
    _radius = radius;
    ShapeHasChanged();
}

void SphereCollider::Describe(Type<SphereCollider>& type) {
    type.Fields<&SphereCollider::_radius>();
}

void CapsuleCollider::Describe(Type<CapsuleCollider>& type) {
    type.Fields<&CapsuleCollider::_radius, &CapsuleCollider::_height, &CapsuleCollider::_axis>();
}

}  // namespace Kite
