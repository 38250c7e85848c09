#pragma once

// For the .cpp files of this folder only: no other header includes it, so that nobody else sees Bullet.

#include <optional>

#include <btBulletDynamicsCommon.h>

#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>

#include "engine/base/Math.h"
#include "engine/physics/PhysicsWorld.h"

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
    static std::span<PhysicsCollider* const> CollidersOf(const btCollisionObject& object);
    static const btCollisionShape& ShapeOf(const PhysicsCollider& collider);
    static btTransform PoseOf(const PhysicsCollider& collider);
    static bool DoLayersMeet(const PhysicsCollider& a, const PhysicsCollider& b);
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

struct PhysicsWorld::Engine {
    Engine();

    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld dynamics{&dispatcher, &broadphase, &solver, &configuration};
    PhysicsPairFilter filter;
};

/// Two things that touch, or something in a trigger.
struct PhysicsWorld::Touch {
    std::uint32_t first = 0, second = 0;  // bodies or colliders without one; a trigger always comes first
    PhysicsCollider *a = nullptr, *b = nullptr;
    Vector3 point{0}, normal{0};  // out of b, towards a
    float distance = 0;
    float share = 1;      // of the step's way, when they met
    bool isFirm = false;  // near alone only keeps up a touch that there was
};

}  // namespace Kite
