#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Layers.h"

class btVector3;

namespace Kite {

class PhysicsBody;
class PhysicsCollider;
class SceneObject;

enum class Triggers { Ignore, Include };

/// Two things began to touch: told to `self`.
struct PhysicsContact {
    PhysicsCollider* self;
    PhysicsCollider* other;
    Vector3 point;
    Vector3 normal;    // out of the other, towards self
    Vector3 impulse;   // with which self was pushed, in newton seconds
    Vector3 position;  // of self's body at that moment, which for a fast body lies on the way of the last step
};

/// Something entered or left a trigger; told to both.
struct PhysicsTriggering {
    PhysicsCollider* self;
    PhysicsCollider* other;
    bool hasEntered;
};

struct PhysicsHit {
    PhysicsCollider* collider = nullptr;
    Vector3 point{0};
    Vector3 normal{0};
    float distance = 0;
};

/// Bodies and colliders that meet each other. It moves on only by `Step`: first the forces change the velocities,
/// then these the poses. The same calls give the same motion in every run.
class PhysicsWorld {
public:
    PhysicsWorld();
    ~PhysicsWorld();
    PhysicsWorld(const PhysicsWorld&) = delete;
    PhysicsWorld& operator=(const PhysicsWorld&) = delete;

    void Step(float seconds);

    /// Of the last step, until the next. Colliders that have gone since read as none.
    const std::vector<PhysicsContact>& Contacts() const { return _contacts; }
    const std::vector<PhysicsTriggering>& Triggerings() const { return _triggerings; }
    /// Ends what a collider that goes away has entered: these exits aren't told by any step.
    std::vector<PhysicsTriggering> LeaveTriggers(PhysicsCollider& collider);

    /// The nearest surface on the way. What the ray starts in doesn't count.
    bool Raycast(const Vector3& origin, const Vector3& direction, PhysicsHit& hit, float maxDistance,
                 Layers::Mask layers = Layers::All, Triggers triggers = Triggers::Ignore,
                 const SceneObject* leftOut = nullptr) const;
    /// Fills the buffer with what touches the sphere, as far as it reaches, and says how many these are.
    int OverlapSphere(const Vector3& center, float radius, std::span<PhysicsCollider*> found,
                      Layers::Mask layers = Layers::All, Triggers triggers = Triggers::Ignore) const;

    /// Whether colliders of these layers meet at all; at first all do. Rays and overlaps go by their own masks.
    void SetLayersMeet(int a, int b, bool doMeet);
    bool DoLayersMeet(int a, int b) const { return Layers::Contains(_meeting[static_cast<std::size_t>(a)], b); }

    Vector3 gravity{0, -9.81f, 0};

private:
    struct Engine;
    struct Touch;

    std::uint32_t NextId() { return ++_lastId; }
    void Forget(PhysicsCollider& collider);
    void FindTouches();
    void BringFastBodiesToTheirHits();
    void HoldBackWhatCrossed();
    void SweepReportingBodies();
    template <typename Visit>
    void VisitNear(const PhysicsCollider& part, const btVector3& from, const btVector3& to, const Visit& visit) const;
    void AddTouch(PhysicsCollider& a, PhysicsCollider& b, Touch touch);
    void TellWhatBegan();
    void TellContact(const Touch& touch, PhysicsCollider& self, PhysicsCollider& other, const Vector3& normal);
    void TellTriggering(const Touch& touch, bool hasEntered, std::vector<PhysicsTriggering>& told) const;

    std::unique_ptr<Engine> _engine;
    std::vector<PhysicsBody*> _bodies;  // those switched on, in order of creation
    std::uint32_t _lastId = 0, _stepCount = 1;
    float _lastStep = 0;
    std::array<Layers::Mask, 32> _meeting;

    std::vector<Touch> _touches, _touchesBefore, _begun;
    std::vector<PhysicsContact> _contacts;
    std::vector<PhysicsTriggering> _triggerings;

    friend class PhysicsBody;
    friend class PhysicsCollider;
};

}  // namespace Kite
