#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Ref.h"

class btVector3;

namespace Kite {

class Collider;
class RigidBody;
class SceneObject;
class World;

enum class Triggers { Ignore, Include };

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

/// The physics of one world: bodies and colliders that meet each other. In each step first the forces change the
/// velocities, then these the poses; the same calls give the same motion in every run. Rays and overlaps find
/// everything where it is now, also what was moved a moment ago; they pass over triggers unless asked for them.
///
///     if (RayHit ground = Physics::Raycast(Object().Position(), -Axis::Up, 100, mask)) ...
class Physics {
public:
    /// The nearest surface on the way. What the ray starts in doesn't count, nor does an object that is left out, with
    /// all below it.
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
    static Vector3 Gravity() { return {0, -9.81f, 0}; }

    /// Its steps are part of the world's frames from the first use on.
    static std::shared_ptr<Physics> Of(World& world);

    explicit Physics(World& world);
    ~Physics();

private:
    struct Engine;
    struct Touch;
    struct NewContact;
    struct Triggering;

    // the frame
    static Physics& Current();
    void FollowObjects();
    void ShowBodies();
    void Step(float seconds);
    void ShowBetweenSteps(float t);
    void TellContacts();
    void TellTriggerings(std::vector<Triggering> triggerings);

    // the simulation
    void Simulate(float seconds);
    void BringFastBodiesToTheirHits();
    void HoldBackWhatCrossed();
    template <typename Visit>
    void VisitNear(const Collider& part, const btVector3& from, const btVector3& to, const Visit& visit) const;

    // who touches whom
    void FindTouches();
    void SweepReportingBodies();
    void AddTouch(Collider& a, Collider& b, Touch touch);
    void NoteWhatBegan();
    void NoteContact(const Touch& touch, Collider& self, Collider& other, const Vector3& normal);
    static void NoteTriggering(const Touch& touch, bool hasEntered, std::vector<Triggering>& triggerings);
    std::vector<Triggering> LeaveTriggers(const Collider& collider);
    void Forget(const Collider& collider);

    std::uint32_t NextId() { return ++_lastId; }
    bool DoLayersMeet(int a, int b) const { return Layers::Contains(_meeting[std::size_t(a)], b); }

    World& _world;
    std::unique_ptr<Engine> _engine;
    std::vector<Collider*> _colliders;  // those that take part
    std::vector<RigidBody*> _bodies;    // likewise, in the order in which they first did
    std::array<Layers::Mask, 32> _meeting;
    std::uint32_t _lastId = 0, _stepCount = 1;
    std::uint32_t _placeChangesSeen = 0;
    float _lastStep = 0;  // seconds

    std::vector<Touch> _touches, _touchesBefore, _begun;
    std::vector<NewContact> _contacts;     // of the last step, until they are told
    std::vector<Triggering> _triggerings;  // likewise

    friend class Collider;
    friend class RigidBody;
    friend class PhysicsTurn;
    friend struct PhysicsInternals;
};

}  // namespace Kite
