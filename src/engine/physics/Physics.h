#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Ref.h"

namespace Kite {

class Collider;
class RigidBody;
class SceneObject;
class World;

/// What a ray met. It stays readable; once its collider is gone, it counts as a miss.
struct RayHit {
    Ref<Collider> collider;
    Vector3 point{0};
    Vector3 normal{0};
    float distance = 0;

    explicit operator bool() const { return bool(collider); }
};

/// Two things began to touch. Told to the components beside the rigid body, or beside a collider without one.
struct Contact {
    Collider& self;
    Collider& other;
    Vector3 point;
    Vector3 normal;   // out of the other, towards self
    Vector3 impulse;  // with which self was pushed: mass times closing speed; zero if either only reports
};

/// The physics of one world. Rays and overlaps find everything where it is now, also what was moved a moment ago;
/// they pass over triggers unless asked for them.
///
///     if (RayHit ground = Physics::Raycast(Object().Position(), -Axis::Up, 100, mask)) ...
class Physics {
public:
    /// An object may be left out, with all below it.
    static RayHit Raycast(const Vector3& origin, const Vector3& direction, float maxDistance,
                          Layers::Mask layers = Layers::All, Triggers triggers = Triggers::Ignore,
                          const SceneObject* leftOut = nullptr);
    /// What lies between two points.
    static RayHit Linecast(const Vector3& from, const Vector3& to, Layers::Mask layers = Layers::All,
                           Triggers triggers = Triggers::Ignore);
    /// Fills the buffer with the colliders that touch the sphere, as far as it reaches, and says how many these are.
    static int OverlapSphere(const Vector3& center, float radius, std::span<Collider*> found,
                             Layers::Mask layers = Layers::All, Triggers triggers = Triggers::Ignore);
    /// Whether things on these layers push each other and enter each other's triggers. At first all do.
    static void SetLayersMeet(int a, int b, bool doMeet);
    static Vector3 Gravity();

    /// Its steps are part of the world's frames from the first use on.
    static std::shared_ptr<Physics> Of(World& world);

    explicit Physics(World& world) : _world(world) {}

private:
    static Physics& Current();
    void FollowObjects();
    void ShowBodies();
    void Step(float seconds);
    void ShowBetweenSteps(float t);
    void TellContacts(const std::vector<PhysicsContact>& contacts);
    void TellTriggerings(const std::vector<PhysicsTriggering>& triggerings);

    World& _world;
    PhysicsWorld _space;
    std::vector<Collider*> _colliders;  // those that take part
    std::vector<RigidBody*> _bodies;
    std::vector<PhysicsCollider*> _overlapping;
    std::uint32_t _placeChangesSeen = 0;

    friend class Collider;
    friend class RigidBody;
    friend class PhysicsTurn;
};

}  // namespace Kite
