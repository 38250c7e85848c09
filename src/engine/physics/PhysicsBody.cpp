/*
 * Keeps a rigid body and its twin in Bullet in agreement. The body's own pose is that of its
 * origin, while Bullet holds the centre of mass, turned into the axes of inertia; Place converts
 * one way and EndStep the other. A new pose goes through Place, a new form, mass or flag through
 * Rebuild. In a step, BeginStep turns the gathered forces into velocities, Bullet moves the twin,
 * and EndStep reads the result back.
 */
#include "engine/physics/PhysicsBody.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/PhysicsCollider.h"

namespace Kite {

namespace {

/// Contacts need a mass to push against.
constexpr float LightestInContacts = 0.001f;

bool IsAllowedForBody(bool isFinite, const char* what) {
    if (!isFinite) Log::Error(std::string("A body's ") + what + " must be finite; the change is refused");
    return isFinite;
}

}  // namespace

PhysicsBody::PhysicsBody(PhysicsWorld& world)
    : _world(world), _id(world.NextId()), _shape(std::make_unique<btCompoundShape>()) {
    // The shape is still empty and the mass provisional; Rebuild sets both at the end.
    _body = std::make_unique<btRigidBody>(btRigidBody::btRigidBodyConstructionInfo(1, nullptr, _shape.get()));
    _body->setUserIndex(static_cast<int>(PhysicsOwner::Body));
    _body->setUserPointer(this);
    // Bullet's own damping stays off, as BeginStep applies the drag.
    _body->setDamping(0, 0);
    _body->setFlags(0);  // without the gyroscopic term: torque divided by inertia is all that turns it
    // Bullet would otherwise put a slow body to sleep and stop moving it.
    _body->forceActivationState(DISABLE_DEACTIVATION);
    _body->setFriction(SurfaceFriction);
    Rebuild();
}

PhysicsBody::~PhysicsBody() {
    SetEnabled(false);
    while (!_colliders.empty()) {
        PhysicsCollider& collider = *_colliders.back();
        Vector3 position;
        Quaternion rotation;
        // Read while the collider still belongs to the body, since its own pose is relative to
        // that. SetBody has to take it out of `_colliders`, or the loop wouldn't end.
        collider.GetWorldPose(position, rotation);
        collider.SetBody(nullptr);
        collider.SetPose(position, rotation);
    }
}

// Bullet looks at mass and flags when a body is added, so they change only while it is out.
// `_isEnabled` is read after the change, which is how SetEnabled puts the body in or leaves it
// out.
void PhysicsBody::Change(const auto& change) {
    TakeOut();
    change();
    if (_isEnabled) PutIn();
}

void PhysicsBody::SetEnabled(bool isEnabled) {
    if (isEnabled == _isEnabled) return;
    Change([&] { _isEnabled = isEnabled; });
    _positionBefore = _position;
    _rotationBefore = _rotation;
}

void PhysicsBody::PutIn() {
    _isIn = true;
    _world._engine->dynamics.addRigidBody(_body.get(), EveryGroup, EveryGroup);
    auto& bodies = _world._bodies;
    // Sorted by id, so a rebuilt body returns to its old place: with 1 and 4 in the list, 3 goes
    // before 4.
    bodies.insert(std::find_if(bodies.begin(), bodies.end(), [&](PhysicsBody* other) { return other->_id > _id; }),
                  this);
}

void PhysicsBody::TakeOut() {
    if (!_isIn) return;
    _isIn = false;
    _world._engine->dynamics.removeRigidBody(_body.get());
    std::erase(_world._bodies, this);
}

void PhysicsBody::Rebuild() {
    Change([&] {
        _solids.clear();
        for (PhysicsCollider* collider : _colliders) {
            if (collider->_isIn && !collider->_isTrigger) _solids.push_back(collider);
        }
        if (!_hasOwnCenter || !_hasOwnInertia) TakeMassFromColliders();

        auto shape = std::make_unique<btCompoundShape>(true, static_cast<int>(_solids.size()));
        // Bullet has the centre of mass at the shape's origin, so parts are placed from there:
        // with the centre at (0, 1, 0) and no turn, a collider at (0, 3, 0) becomes a part at (0,
        // 2, 0).
        const btTransform fromBody = ToBullet(_centerOfMass, _inertiaRotation).inverse();
        for (PhysicsCollider* collider : _solids) {
            shape->addChildShape(fromBody * ToBullet(collider->_position, collider->_rotation), collider->_shape.get());
        }
        // Bullet gets the new shape before the assignment below frees the old one.
        _body->setCollisionShape(shape.get());
        _shape = std::move(shape);

        const Vector3 inertia = _isRotationFrozen || _isKinematic ? ZeroVector : _inertia;
        // Bullet takes a mass of 0 as immovable. So a weightless body gets 0.001 here for
        // contacts, while BeginStep goes on using `_mass`.
        _body->setMassProps(_isKinematic ? 0 : std::max(_mass, LightestInContacts), ToBullet(inertia));
        _body->setAngularFactor(_isRotationFrozen ? 0.0f : 1.0f);
        int flags = 0;
        if (_isKinematic) flags |= btCollisionObject::CF_KINEMATIC_OBJECT;
        if (_isReporting) flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
        // Has to follow setMassProps, which marks a body of mass 0 as static; this overwrites that
        // mark for a kinematic one.
        _body->setCollisionFlags(flags);

        btVector3 lowest, highest;
        _shape->getAabb(btTransform::getIdentity(), lowest, highest);
        const btVector3 extents = (highest - lowest) * 0.5f;
        // Half of the smallest half extent: a form of 2 by 1 by 4 metres has 1, 0.5 and 2, which
        // gives 0.25.
        _safeDepth = _solids.empty() ? 0 : extents[extents.minAxis()] * 0.5f;
        Place();
    });
}

void PhysicsBody::TakeMassFromColliders() {
    // Each part counts as the box around it, all of the same stuff.
    float volume = 0;
    Vector3 center(0), squares(0);
    std::vector<std::pair<Bounds, float>> parts;
    for (PhysicsCollider* collider : _solids) {
        btVector3 lowest, highest;
        collider->_shape->getAabb(ToBullet(collider->_position, collider->_rotation), lowest, highest);
        const Bounds box = Bounds::Between(FromBullet(lowest), FromBullet(highest));
        const Vector3 size = box.Size();
        parts.emplace_back(box, size.x * size.y * size.z);
        volume += parts.back().second;
        // Weighted by volume: parts of 1 and 3 cubic metres at x = 0 and x = 4 put the centre at x
        // = 3.
        center += box.center * parts.back().second;
    }
    if (!_hasOwnCenter) _centerOfMass = volume > 0 ? center / volume : ZeroVector;
    if (_hasOwnInertia) return;
    _inertiaRotation = NoRotation;
    _inertia = Vector3(1);
    if (!(volume > 0)) return;
    for (const auto& [box, share] : parts) {
        const Vector3 size = box.Size(), arm = box.center - _centerOfMass;
        // The mean square distance from the centre of mass along each axis, within the box plus
        // that of the box's own centre. A lone unit cube of 6 kg has 1/12 along each, hence an
        // inertia of 6 * (1/12 + 1/12) = 1.
        squares += (size * size / 12.0f + arm * arm) * (share / volume);
    }
    _inertia = _mass * Vector3(squares.y + squares.z, squares.x + squares.z, squares.x + squares.y);
}

// A part has the same index in `_solids` and in Bullet's shape. Only its pose is renewed; centre
// of mass, inertia and safe depth stay as Rebuild left them.
void PhysicsBody::MovePart(PhysicsCollider& collider) {
    const auto part = std::find(_solids.begin(), _solids.end(), &collider);
    if (part == _solids.end()) return;
    const btTransform fromBody = ToBullet(_centerOfMass, _inertiaRotation).inverse();
    _shape->updateChildTransform(static_cast<int>(part - _solids.begin()),
                                 fromBody * ToBullet(collider._position, collider._rotation));
    if (_isIn) _world._engine->dynamics.updateSingleAabb(_body.get());
}

/// Puts the physics where the body is.
void PhysicsBody::Place() {
    const btTransform pose = ToBullet(_position, _rotation) * ToBullet(_centerOfMass, _inertiaRotation);
    _body->setWorldTransform(pose);
    if (!_isKinematic) _body->setInterpolationWorldTransform(pose);  // else it would seem to have no velocity
    _body->updateInertiaTensor();
    if (_isIn) _world._engine->dynamics.updateSingleAabb(_body.get());
    MoveTriggers();
}

// Triggers aren't parts of the shape, so they have to be carried along separately.
void PhysicsBody::MoveTriggers() {
    for (PhysicsCollider* collider : _colliders) {
        if (collider->_isIn && collider->_isTrigger) collider->MoveObject();
    }
}

void PhysicsBody::SetPosition(const Vector3& position) {
    if (!IsAllowedForBody(IsFinite(position), "position")) return;
    _position = position;
    // Both ends of the interpolation move: after a jump from 0 to 10, halfway between steps gives
    // 10 and not 5.
    _positionBefore = position;
    Place();
}

void PhysicsBody::SetRotation(const Quaternion& rotation) {
    if (!IsAllowedForBody(IsFinite(rotation), "rotation")) return;
    _rotation = Normalize(rotation);
    _rotationBefore = _rotation;
    Place();
}

void PhysicsBody::PoseBetweenSteps(float t, Vector3& position, Quaternion& rotation) const {
    position = Lerp(_positionBefore, _position, t);
    rotation = Lerp(_rotationBefore, _rotation, t);
}

Vector3 PhysicsBody::Velocity() const {
    return FromBullet(_body->getLinearVelocity());
}

void PhysicsBody::SetVelocity(const Vector3& velocity) {
    if (IsAllowedForBody(IsFinite(velocity), "velocity")) _body->setLinearVelocity(ToBullet(velocity));
}

Vector3 PhysicsBody::AngularVelocity() const {
    return FromBullet(_body->getAngularVelocity());
}

void PhysicsBody::SetAngularVelocity(const Vector3& velocity) {
    if (IsAllowedForBody(IsFinite(velocity), "angular velocity")) _body->setAngularVelocity(ToBullet(velocity));
}

Vector3 PhysicsBody::VelocityAt(const Vector3& point) const {
    return Velocity() + Cross(AngularVelocity(), point - WorldCenterOfMass());
}

void PhysicsBody::AddForce(const Vector3& force) {
    if (_isIn && IsAllowedForBody(IsFinite(force), "force")) _force += force;
}

void PhysicsBody::AddForceAt(const Vector3& force, const Vector3& point) {
    if (!_isIn || !IsAllowedForBody(IsFinite(force) && IsFinite(point), "force")) return;
    _force += force;
    _torque += Cross(point - WorldCenterOfMass(), force);
}

void PhysicsBody::AddTorque(const Vector3& torque) {
    if (_isIn && IsAllowedForBody(IsFinite(torque), "torque")) _torque += torque;
}

void PhysicsBody::AddExplosionForce(float strength, const Vector3& center, float radius) {
    Vector3 nearest = WorldCenterOfMass();
    if (!_solids.empty()) {
        btVector3 lowest, highest;
        _body->getAabb(lowest, highest);
        nearest = glm::clamp(center, FromBullet(lowest), FromBullet(highest));
    }
    // With a radius of 10 and the nearest point 4 away, 0.6 of the strength is left. A radius of 0
    // or less means full strength at any distance.
    const float share = radius > 0 ? 1 - Distance(center, nearest) / radius : 1;
    if (share <= 0) return;
    const Vector3 away = Normalize(WorldCenterOfMass() - center);
    // An explosion right at the centre of mass has no direction, so it pushes up.
    AddForceAt((away == ZeroVector ? Axis::Up : away) * strength * share, nearest);
}

void PhysicsBody::SetMass(float mass) {
    if (!IsAllowedForBody(std::isfinite(mass), "mass")) return;
    _mass = std::max(mass, 0.0f);
    Rebuild();
}

void PhysicsBody::SetCenterOfMass(const Vector3& center) {
    if (!IsAllowedForBody(IsFinite(center), "centre of mass")) return;
    _centerOfMass = center;
    _hasOwnCenter = true;
    Rebuild();
}

void PhysicsBody::SetInertia(const Vector3& inertia, const Quaternion& rotation) {
    if (!IsAllowedForBody(IsFinite(inertia) && IsFinite(rotation), "inertia")) return;
    _inertia = glm::max(inertia, Vector3(0));
    _inertiaRotation = Normalize(rotation);
    _hasOwnInertia = true;
    Rebuild();
}

void PhysicsBody::SetDrag(float drag) {
    if (IsAllowedForBody(std::isfinite(drag), "drag")) _drag = std::max(drag, 0.0f);
}

void PhysicsBody::SetAngularDrag(float drag) {
    if (IsAllowedForBody(std::isfinite(drag), "drag")) _angularDrag = std::max(drag, 0.0f);
}

void PhysicsBody::SetKinematic(bool isKinematic) {
    if (isKinematic == _isKinematic) return;
    _isKinematic = isKinematic;
    _force = _torque = ZeroVector;
    Rebuild();
}

void PhysicsBody::SetRotationFrozen(bool isFrozen) {
    if (isFrozen == _isRotationFrozen) return;
    _isRotationFrozen = isFrozen;
    // The angular factor of 0 only holds off new turning; what the body already has would go on.
    if (isFrozen) SetAngularVelocity(ZeroVector);
    Rebuild();
}

void PhysicsBody::SetContinuous(bool isContinuous) {
    if (isContinuous == _isContinuous) return;
    _isContinuous = isContinuous;
    Rebuild();
}

void PhysicsBody::SetReporting(bool isReporting) {
    if (isReporting == _isReporting) return;
    _isReporting = isReporting;
    Rebuild();
}

Vector3 PhysicsBody::TurnedBy(const Vector3& torque) const {
    if (_isRotationFrozen) return ZeroVector;
    const Quaternion axes = _rotation * _inertiaRotation;
    Vector3 turn = Inverse(axes) * torque;
    for (int i = 0; i < 3; i++) turn[i] = _inertia[i] > 0 ? turn[i] / _inertia[i] : 0;
    return axes * turn;
}

/// Forces change the velocities, which the simulation then turns into movement.
void PhysicsBody::BeginStep(float seconds, const Vector3& gravity) {
    if (!_isKinematic) {
        _positionBefore = _position;
        _rotationBefore = _rotation;
        Vector3 push = _mass > 0 ? _force / _mass : ZeroVector;
        if (_usesGravity) push += gravity;
        // At a drag of 0.5 and 0.02 seconds, 0.99 of the velocity remains. A huge drag stops the
        // body, where a factor below 0 would turn it round.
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
void PhysicsBody::StopAt(const Vector3& surface, const Vector3& normal) {
    // Shifts the origin by what the centre of mass lacks to lie `_safeDepth` in front of the
    // surface. `normal` must have length 1.
    _position += surface + normal * _safeDepth - WorldCenterOfMass();
    Place();
    // Only the part into the surface is taken: (3, -5, 0) against a floor becomes (3, 0, 0), and a
    // velocity away from it stays.
    const float into = std::min(0.0f, Dot(Velocity(), normal));
    _body->setLinearVelocity(ToBullet(Velocity() - normal * into));
}

/// On its way within a step.
void PhysicsBody::Advance(const Vector3& way) {
    // Only Bullet's pose moves here; `_position` follows in EndStep, which thus reads the whole
    // way at once.
    btTransform pose = _body->getWorldTransform();
    pose.setOrigin(pose.getOrigin() + ToBullet(way));
    _body->setWorldTransform(pose);
    _body->setInterpolationWorldTransform(pose);
}

void PhysicsBody::EndStep() {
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
        // `_position` and `_rotation` aren't overwritten yet, so this returns to the last finite
        // pose.
        Place();
        return;
    }
    _position = position;
    _rotation = rotation;
    MoveTriggers();
}

}  // namespace Kite
