#include "engine/physics/Physics.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Event.h"
#include "engine/scene/World.h"

namespace Kite {

/// The physics' turn in each frame.
class PhysicsTurn : public FramePart {
public:
    explicit PhysicsTurn(World& world) : physics(std::make_shared<Physics>(world)) {}

    void BeforeSteps() override { physics->ShowBodies(); }
    void OnStep(float seconds) override { physics->Step(seconds); }
    void AfterSteps(float t) override { physics->ShowBetweenSteps(t); }

    const std::shared_ptr<Physics> physics;  // colliders may outlive the frames
};

std::shared_ptr<Physics> Physics::Of(World& world) {
    const PhysicsTurn* turn = world.Part<PhysicsTurn>();
    return turn ? turn->physics : world.AddPart<PhysicsTurn>(world).physics;
}

Physics& Physics::Current() {
    static std::weak_ptr<Physics> last;
    World& world = World::Current();
    Physics* physics = last.lock().get();
    if (physics && &physics->_world == &world) return *physics;
    const std::shared_ptr<Physics> found = Of(world);
    last = found;
    return *found;
}

// ---- questions ----

RayHit Physics::Raycast(const Vector3& origin, const Vector3& direction, float maxDistance, Layers::Mask layers,
                        Triggers triggers, const SceneObject* leftOut) {
    Physics& physics = Current();
    physics.FollowObjects();
    PhysicsHit hit;
    if (!physics._space.Raycast(origin, direction, hit, maxDistance, layers, triggers, leftOut)) return {};
    return {hit.collider->component, hit.point, hit.normal, hit.distance};
}

RayHit Physics::Linecast(const Vector3& from, const Vector3& to, Layers::Mask layers, Triggers triggers) {
    return Raycast(from, to - from, Distance(from, to), layers, triggers);
}

int Physics::OverlapSphere(const Vector3& center, float radius, std::span<Collider*> found, Layers::Mask layers,
                           Triggers triggers) {
    Physics& physics = Current();
    physics.FollowObjects();
    physics._overlapping.resize(found.size());
    const int count = physics._space.OverlapSphere(center, radius, physics._overlapping, layers, triggers);
    for (std::size_t i = 0; i < static_cast<std::size_t>(count); i++) found[i] = physics._overlapping[i]->component;
    return count;
}

void Physics::SetLayersMeet(int a, int b, bool doMeet) {
    Current()._space.SetLayersMeet(a, b, doMeet);
}

Vector3 Physics::Gravity() {
    return Current()._space.gravity;
}

// ---- the frame ----

void Physics::FollowObjects() {
    if (_placeChangesSeen == _world.placeChanges) return;
    for (RigidBody* body : _bodies) body->Follow();
    for (Collider* collider : _colliders) collider->Follow();
    _placeChangesSeen = _world.placeChanges;
}

/// During the steps an object stands where its body is, not on its way there.
void Physics::ShowBodies() {
    if (_world.time.untilNextStep < Time::FixedStep - 1e-6) return;
    for (RigidBody* body : _bodies) {
        const PhysicsBody& physical = body->Followed();
        body->Show(physical.Position(), physical.Rotation());
    }
}

void Physics::ShowBetweenSteps(float t) {
    for (RigidBody* body : _bodies) {
        const PhysicsBody& physical = body->Followed();
        if (!body->_isInterpolated || body->_isKinematic) continue;
        Vector3 position;
        Quaternion rotation;
        physical.PoseBetweenSteps(t, position, rotation);
        body->Show(position, rotation);
    }
}

void Physics::Step(float seconds) {
    FollowObjects();
    _space.Step(seconds);
    for (RigidBody* body : _bodies) body->Show(body->_body->Position(), body->_body->Rotation());

    TellContacts(_space.Contacts());
    TellTriggerings(_space.Triggerings());
}

/// Calls the components on whose object's behalf something happened. They may destroy or switch off each other.
template <typename... Args>
static void TellComponents(SceneObject& object, void (Component::*callback)(Args...), Args... args) {
    for (std::size_t i = 0; i < object.Components().size() && !object.IsDestroyed(); i++) {
        Component& component = *object.Components()[i];
        if (!component.IsStarted() || !component.IsActiveAndEnabled()) continue;
        try {
            (component.*callback)(args...);
        } catch (...) {
            LogFailedCallback(typeid(component));
        }
    }
}

static SceneObject& ObjectToTell(const Collider& collider) {
    return collider.Body() ? collider.Body()->Object() : collider.Object();
}

/// Who is told first may destroy or switch off the other one, who still hears of it.
void Physics::TellContacts(const std::vector<PhysicsContact>& contacts) {
    struct Event {
        Ref<Collider> self, other;
        Ref<RigidBody> body;
        PhysicsContact contact;
    };
    std::vector<Event> events;
    for (const PhysicsContact& contact : contacts) {
        Collider& self = *contact.self->component;
        events.push_back({&self, contact.other->component, self.Body(), contact});
    }
    for (const auto& [self, other, body, contact] : events) {
        if (!self || !other || self->IsDestroyed()) continue;
        const bool isShownThere = body && body->IsReporting();
        if (isShownThere) body->Show(contact.position, body->_shownRotation);
        TellComponents<const Contact&>(body ? body->Object() : self->Object(), &Component::OnContact,
                                       {*self, *other, contact.point, contact.normal, contact.impulse});
        if (!isShownThere || !body || body->_seenVersion != body->Object().PoseVersion())
            continue;  // was put elsewhere
        body->Show(body->_body->Position(), body->_body->Rotation());
    }
}

void Physics::TellTriggerings(const std::vector<PhysicsTriggering>& triggerings) {
    struct Event {
        Ref<Collider> self, other;
        bool hasEntered;
    };
    std::vector<Event> events;  // what is told now may take away what was to be told next
    for (const PhysicsTriggering& event : triggerings) {
        if (event.self && event.other)
            events.push_back({event.self->component, event.other->component, event.hasEntered});
    }
    for (const Event& event : events) {
        if (!event.self || !event.other || event.self->IsDestroyed()) continue;
        if (event.hasEntered && event.other->IsDestroyed()) continue;
        TellComponents<Collider&>(ObjectToTell(*event.self),
                                  event.hasEntered ? &Component::OnTriggerEnter : &Component::OnTriggerExit,
                                  *event.other);
    }
}

}  // namespace Kite
