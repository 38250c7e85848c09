#include "engine/physics/RigidBody.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/Collider.h"

namespace Kite {

namespace {

/// Contacts need a mass to push against.
constexpr float LightestInContacts = 0.001f;

bool IsAllowedForBody(bool isFinite, const char* what) {
    if (!isFinite) Log::Error(std::string("A body's ") + what + " must be finite; the change is refused");
    return isFinite;
}

}  // namespace

RigidBody::RigidBody() : _shape(std::make_unique<btCompoundShape>()) {
    _body = std::make_unique<btRigidBody>(btRigidBody::btRigidBodyConstructionInfo(1, nullptr, _shape.get()));
    _body->setUserIndex(int(PhysicsOwner::Body));
    _body->setUserPointer(this);
    _body->setDamping(0, 0);
    _body->setFlags(0);  // without the gyroscopic term: torque divided by inertia is all that turns it
    _body->forceActivationState(DISABLE_DEACTIVATION);
    _body->setFriction(SurfaceFriction);
}

RigidBody::~RigidBody() {
    if (_isOn) Leave();
    while (!_colliders.empty()) _colliders.back()->StandAlone();
}

void RigidBody::Describe(Type<RigidBody>& type) {
    type.Fields<&RigidBody::_mass, &RigidBody::_drag, &RigidBody::_angularDrag, &RigidBody::_usesGravity,
                &RigidBody::_isKinematic, &RigidBody::_isRotationFrozen, &RigidBody::_isContinuous,
                &RigidBody::_isReporting, &RigidBody::_isInterpolated>();
}

void RigidBody::OnEnable() {
    _physics = Physics::Of(GetWorld());
    if (_id == 0) _id = _physics->NextId();
    Follow();
    _poseBefore = _pose;
    _isOn = true;
    _physics->_engine->dynamics.addRigidBody(_body.get(), EveryGroup, EveryGroup);
    Rebuild();
    auto& bodies = _physics->_bodies;
    bodies.insert(std::ranges::upper_bound(bodies, _id, {}, &RigidBody::_id), this);
    ClaimColliders();
}

void RigidBody::OnDisable() {
    if (!_isOn) return;
    Leave();
    ClaimColliders();
}

void RigidBody::Leave() {
    _isOn = false;
    _physics->_engine->dynamics.removeRigidBody(_body.get());
    std::erase(_physics->_bodies, this);
    _physics.reset();
}

// ---- its form ----

/// Those below find their body anew.
void RigidBody::ClaimColliders() {
    for (Collider* collider : Object().GetAllBelow<Collider>(true)) {
        if (collider->_physics) collider->FindBody();
    }
}

void RigidBody::Rebuild() {
    if (_isOn) _physics->_engine->dynamics.removeRigidBody(_body.get());
    _solids.clear();
    for (Collider* collider : _colliders) {
        if (collider->_shape && !collider->_isTrigger) _solids.push_back(collider);
    }
    if (!_hasOwnCenter || !_hasOwnInertia) TakeMassFromColliders();

    auto shape = std::make_unique<btCompoundShape>(true, int(_solids.size()));
    const btTransform fromBody = ToBullet(_centerOfMass, _inertiaRotation).inverse();
    for (Collider* collider : _solids)
        shape->addChildShape(fromBody * ToBullet(collider->_pose), collider->_shape.get());
    _body->setCollisionShape(shape.get());
    _shape = std::move(shape);

    const Vector3 inertia = _isRotationFrozen || _isKinematic ? ZeroVector : _inertia;
    _body->setMassProps(_isKinematic ? 0 : std::max(_mass, LightestInContacts), ToBullet(inertia));
    _body->setAngularFactor(_isRotationFrozen ? 0.0f : 1.0f);
    int flags = 0;
    if (_isKinematic) flags |= btCollisionObject::CF_KINEMATIC_OBJECT;
    if (_isReporting) flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
    _body->setCollisionFlags(flags);

    btVector3 lowest, highest;
    _shape->getAabb(btTransform::getIdentity(), lowest, highest);
    const btVector3 extents = (highest - lowest) * 0.5f;
    _safeDepth = _solids.empty() ? 0 : extents[extents.minAxis()] * 0.5f;
    Place();
    if (_isOn) _physics->_engine->dynamics.addRigidBody(_body.get(), EveryGroup, EveryGroup);
}

void RigidBody::TakeMassFromColliders() {
    // Each part counts as the box around it, all of the same stuff.
    float volume = 0;
    Vector3 center(0), squares(0);
    std::vector<std::pair<Bounds, float>> parts;
    for (Collider* collider : _solids) {
        btVector3 lowest, highest;
        collider->_shape->getAabb(ToBullet(collider->_pose), lowest, highest);
        const Bounds box = Bounds::Between(FromBullet(lowest), FromBullet(highest));
        const Vector3 size = box.Size();
        parts.emplace_back(box, size.x * size.y * size.z);
        volume += parts.back().second;
        center += box.center * parts.back().second;
    }
    if (!_hasOwnCenter) _centerOfMass = volume > 0 ? center / volume : ZeroVector;
    if (_hasOwnInertia) return;
    _inertiaRotation = NoRotation;
    _inertia = Vector3(1);
    if (!(volume > 0)) return;
    for (const auto& [box, share] : parts) {
        const Vector3 size = box.Size(), arm = box.center - _centerOfMass;
        squares += (size * size / 12.0f + arm * arm) * (share / volume);
    }
    _inertia = _mass * Vector3(squares.y + squares.z, squares.x + squares.z, squares.x + squares.y);
}

void RigidBody::MovePart(Collider& collider) {
    const auto part = std::find(_solids.begin(), _solids.end(), &collider);
    if (part == _solids.end()) return;
    const btTransform fromBody = ToBullet(_centerOfMass, _inertiaRotation).inverse();
    _shape->updateChildTransform(int(part - _solids.begin()), fromBody * ToBullet(collider._pose));
    if (_isOn) _physics->_engine->dynamics.updateSingleAabb(_body.get());
}

/// Puts the physics where the body is.
void RigidBody::Place() {
    const btTransform pose = ToBullet(_pose) * ToBullet(_centerOfMass, _inertiaRotation);
    _body->setWorldTransform(pose);
    if (!_isKinematic) _body->setInterpolationWorldTransform(pose);  // else it would seem to have no velocity
    _body->updateInertiaTensor();
    if (_body->getBroadphaseHandle()) _physics->_engine->dynamics.updateSingleAabb(_body.get());
    MoveTriggers();
}

void RigidBody::MoveTriggers() {
    for (Collider* collider : _colliders) {
        if (collider->_object) collider->MoveObject();
    }
}

// ---- its object ----

/// That of the physics, unless its object was put elsewhere since they last agreed.
Pose RigidBody::CurrentPose() const {
    const SceneObject& object = Object();
    if (object.PoseVersion() == _seenVersion) return _pose;
    const Pose now{object.Position(), object.Rotation()};
    // What wasn't written is only shown a little behind the body.
    return {now.position == _shown.position ? _pose.position : now.position,
            now.rotation == _shown.rotation ? _pose.rotation : Normalize(now.rotation)};
}

/// Goes where its object was put.
void RigidBody::Follow() {
    if (Object().PoseVersion() == _seenVersion) return;
    const Pose pose = CurrentPose();
    _shown = {Object().Position(), Object().Rotation()};
    _seenVersion = Object().PoseVersion();
    const bool isMoved = pose.position != _pose.position, isTurned = pose.rotation != _pose.rotation;
    if (!isMoved && !isTurned) return;
    if (!IsAllowedForBody(IsFinite(pose.position) && IsFinite(pose.rotation), "pose")) return;
    if (isMoved) _pose.position = _poseBefore.position = pose.position;
    if (isTurned) _pose.rotation = _poseBefore.rotation = pose.rotation;
    Place();
}

void RigidBody::Show(const Pose& pose) {
    SceneObject& object = Object();
    object.SetPose(pose.position, pose.rotation);
    _shown = {object.Position(), object.Rotation()};
    _seenVersion = object.PoseVersion();
}

void RigidBody::ShowBetweenSteps(float t) {
    Follow();
    if (!_isInterpolated || _isKinematic) return;
    Show({Lerp(_poseBefore.position, _pose.position, t), Lerp(_poseBefore.rotation, _pose.rotation, t)});
}

void RigidBody::SetPosition(const Vector3& position) {
    if (!IsAllowedForBody(IsFinite(position), "position")) return;
    Follow();
    _pose.position = _poseBefore.position = position;
    Place();
    Show({position, _shown.rotation});
}

void RigidBody::SetRotation(const Quaternion& rotation) {
    if (!IsAllowedForBody(IsFinite(rotation), "rotation")) return;
    Follow();
    _pose.rotation = _poseBefore.rotation = Normalize(rotation);
    Place();
    Show({_shown.position, _pose.rotation});
}

// ---- motion ----

Vector3 RigidBody::Velocity() const {
    return FromBullet(_body->getLinearVelocity());
}

void RigidBody::SetOffFrom(const RigidBody& carrier) {
    Follow();
    const Vector3 ahead = carrier.CurrentPose().position - carrier.Object().Position();  // of what is shown
    _pose.position = Object().Position() + ahead;
    _poseBefore.position = _pose.position - (carrier._pose.position - carrier._poseBefore.position);
    Place();
    SetVelocity(carrier.Velocity());
}

void RigidBody::SetVelocity(const Vector3& velocity) {
    if (IsAllowedForBody(IsFinite(velocity), "velocity")) _body->setLinearVelocity(ToBullet(velocity));
}

Vector3 RigidBody::AngularVelocity() const {
    return FromBullet(_body->getAngularVelocity());
}

void RigidBody::SetAngularVelocity(const Vector3& velocity) {
    if (IsAllowedForBody(IsFinite(velocity), "angular velocity")) _body->setAngularVelocity(ToBullet(velocity));
}

Vector3 RigidBody::VelocityAt(const Vector3& point) const {
    return Velocity() + Cross(AngularVelocity(), point - CenterInWorld(CurrentPose()));
}

void RigidBody::AddForce(const Vector3& force) {
    if (_isOn && IsAllowedForBody(IsFinite(force), "force")) _force += force;
}

void RigidBody::AddForceAt(const Vector3& force, const Vector3& point) {
    if (!_isOn || !IsAllowedForBody(IsFinite(force) && IsFinite(point), "force")) return;
    Follow();
    _force += force;
    _torque += Cross(point - CenterInWorld(_pose), force);
}

void RigidBody::AddTorque(const Vector3& torque) {
    if (_isOn && IsAllowedForBody(IsFinite(torque), "torque")) _torque += torque;
}

void RigidBody::AddExplosionForce(float strength, const Vector3& center, float radius) {
    Follow();
    const Vector3 middle = CenterInWorld(_pose);
    Vector3 nearest = middle;
    if (!_solids.empty()) {
        btVector3 lowest, highest;
        _body->getAabb(lowest, highest);
        nearest = glm::clamp(center, FromBullet(lowest), FromBullet(highest));
    }
    const float share = radius > 0 ? 1 - Distance(center, nearest) / radius : 1;
    if (share <= 0) return;
    const Vector3 away = Normalize(middle - center);
    AddForceAt((away == ZeroVector ? Axis::Up : away) * strength * share, nearest);
}

void RigidBody::SetMass(float mass) {
    if (!IsAllowedForBody(std::isfinite(mass), "mass")) return;
    _mass = std::max(mass, 0.0f);
    Rebuild();
}

void RigidBody::SetCenterOfMass(const Vector3& center) {
    if (!IsAllowedForBody(IsFinite(center), "centre of mass")) return;
    _centerOfMass = center;
    _hasOwnCenter = true;
    Rebuild();
}

void RigidBody::SetInertia(const Vector3& inertia, const Quaternion& rotation) {
    if (!IsAllowedForBody(IsFinite(inertia) && IsFinite(rotation), "inertia")) return;
    _inertia = glm::max(inertia, Vector3(0));
    _inertiaRotation = Normalize(rotation);
    _hasOwnInertia = true;
    Rebuild();
}

void RigidBody::SetDrag(float drag) {
    if (IsAllowedForBody(std::isfinite(drag), "drag")) _drag = std::max(drag, 0.0f);
}

void RigidBody::SetAngularDrag(float drag) {
    if (IsAllowedForBody(std::isfinite(drag), "drag")) _angularDrag = std::max(drag, 0.0f);
}

void RigidBody::SetKinematic(bool isKinematic) {
    if (isKinematic == _isKinematic) return;
    _isKinematic = isKinematic;
    _force = _torque = ZeroVector;
    Rebuild();
}

void RigidBody::SetReporting(bool isReporting) {
    if (isReporting == _isReporting) return;
    _isReporting = isReporting;
    Rebuild();
}

Vector3 RigidBody::TurnedBy(const Vector3& torque) const {
    if (_isRotationFrozen) return ZeroVector;
    const Quaternion axes = _pose.rotation * _inertiaRotation;
    Vector3 turn = Inverse(axes) * torque;
    for (int i = 0; i < 3; i++) turn[i] = _inertia[i] > 0 ? turn[i] / _inertia[i] : 0;
    return axes * turn;
}

/// Forces change the velocities, which the simulation then turns into movement.
void RigidBody::BeginStep(float seconds) {
    if (!_isKinematic) {
        _poseBefore = _pose;
        Vector3 push = _mass > 0 ? _force / _mass : ZeroVector;
        if (_usesGravity) push += Physics::Gravity();
        const Vector3 velocity = (Velocity() + push * seconds) * std::max(0.0f, 1 - _drag * seconds);
        const Vector3 turning =
            (AngularVelocity() + TurnedBy(_torque) * seconds) * std::max(0.0f, 1 - _angularDrag * seconds);
        SetVelocity(velocity);
        SetAngularVelocity(turning);
    }
    _force = _torque = ZeroVector;
    _velocityBefore = Velocity();
    _turningBefore = AngularVelocity();
    _centerBefore = FromBullet(_body->getWorldTransform().getOrigin());
}

/// Its centre of mass stays in front of a surface, and it goes no further into that.
void RigidBody::StopAt(const Vector3& surface, const Vector3& normal) {
    _pose.position += surface + normal * _safeDepth - CenterInWorld(_pose);
    Place();
    const float into = std::min(0.0f, Dot(Velocity(), normal));
    _body->setLinearVelocity(ToBullet(Velocity() - normal * into));
}

/// On its way within a step.
void RigidBody::Advance(const Vector3& way) {
    btTransform pose = _body->getWorldTransform();
    pose.setOrigin(pose.getOrigin() + ToBullet(way));
    _body->setWorldTransform(pose);
    _body->setInterpolationWorldTransform(pose);
}

void RigidBody::EndStep() {
    if (_isKinematic) {
        _velocityBefore = Velocity();  // Bullet takes it from the way since the last step
        _turningBefore = AngularVelocity();
        return;
    }
    const btTransform& pose = _body->getWorldTransform();
    const Vector3 center = FromBullet(pose.getOrigin());
    if (center == _centerBefore && AngularVelocity() == ZeroVector) return;  // at rest nothing trembles
    const Quaternion rotation = Normalize(FromBullet(pose.getRotation()) * Inverse(_inertiaRotation));
    const Vector3 position = center - rotation * _centerOfMass;
    if (!IsFinite(position) || !IsFinite(Velocity()) || !IsFinite(AngularVelocity())) {
        Log::Error("A body left the world of numbers and was put back without its velocity");
        _body->setLinearVelocity({0, 0, 0});
        _body->setAngularVelocity({0, 0, 0});
        Place();
        return;
    }
    _pose = {position, rotation};
    MoveTriggers();
}

}  // namespace Kite
