#pragma once

// For the .cpp files of this folder only: no other header includes it, so that nobody else sees Bullet.

#include <optional>

#include <btBulletDynamicsCommon.h>

#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>

#include "engine/base/Math.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"

namespace Kite {

inline btVector3 ToBullet(const Vector3& v) {
    return {v.x, v.y, v.z};
}
inline btQuaternion ToBullet(const Quaternion& q) {
    return {q.x, q.y, q.z, q.w};
}
inline btTransform ToBullet(const Vector3& position, const Quaternion& rotation) {
    return btTransform(ToBullet(rotation), ToBullet(position));
}
inline btTransform ToBullet(const Pose& pose) {
    return ToBullet(pose.position, pose.rotation);
}
inline Vector3 FromBullet(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}
inline Quaternion FromBullet(const btQuaternion& q) {
    return Quaternion(q.w(), q.x(), q.y(), q.z());
}

/// Who may meet whom is decided by PhysicsPairFilter, not by Bullet's groups.
inline constexpr int EveryGroup = -1;
inline constexpr float SurfaceFriction = 0.7f;

/// What a collision object's user index says about its user pointer.
enum class PhysicsOwner { Collider = 1, Body = 2 };

/// What the physics' own files may see of bodies and colliders.
struct PhysicsInternals {
    static std::span<Collider* const> CollidersOf(const btCollisionObject& object);
    static const btCollisionShape& ShapeOf(const Collider& collider);
    static btTransform PoseOf(const Collider& collider);
    static bool DoLayersMeet(const Collider& a, const Collider& b);
};

/// Of a box as wide as a sea, the piece around some place; any other shape whole. Against the whole box the numbers
/// are too coarse to tell where and in which direction something touches it.
class NearPiece {
public:
    /// The place lies between `lowest` and `highest`, in the world.
    NearPiece(const btCollisionShape& whole, const btTransform& pose, const btVector3& lowest,
              const btVector3& highest);

    const btCollisionShape* Shape() const { return _piece ? &*_piece : &_whole; }
    const btTransform& Pose() const { return _pose; }

private:
    const btCollisionShape& _whole;
    std::optional<btBoxShape> _piece;
    btTransform _pose;
};

/// Decides which objects may come together at all.
struct PhysicsPairFilter : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
};

struct Physics::Engine {
    Engine();

    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld dynamics{&dispatcher, &broadphase, &solver, &configuration};
    PhysicsPairFilter filter;
};

/// Two things that touch, or something in a trigger.
struct Physics::Touch {
    std::uint32_t first = 0, second = 0;  // bodies or colliders without one; a trigger always comes first
    Collider *a = nullptr, *b = nullptr;
    Vector3 point{0}, normal{0};  // out of b, towards a
    float distance = 0;
    float share = 1;      // of the step's way, when they met
    bool isFirm = false;  // near alone only keeps up a touch that there was
};

/// A contact that self is to hear of.
struct Physics::NewContact {
    Ref<Collider> self, other;
    Ref<RigidBody> body;  // self's
    Vector3 point, normal, impulse;
    Vector3 position;  // of the body at that moment, which for a fast one lies on the way of the last step
};

/// Something entered or left a trigger; told to both.
struct Physics::Triggering {
    Ref<Collider> self, other;
    bool hasEntered;
};

}  // namespace Kite
