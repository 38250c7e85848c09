/*
 * Hooks the physics into a world's frames and reports its results to components. The world calls
 * PhysicsTurn, which passes each call on to the Physics it holds. A step takes over moved objects,
 * simulates, shows the bodies and only then tells contacts and triggerings, so callbacks meet a
 * finished step. What happened is gathered in lists first and told from there.
 */
#include "engine/physics/Physics.h"

#include <algorithm>

#include "engine/physics/Bullet.h"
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

Physics::Physics(World& world) : _world(world), _engine(std::make_unique<Engine>()) {
    _meeting.fill(Layers::All);
}
Physics::~Physics() = default;

void Physics::SetLayersMeet(int a, int b, bool doMeet) {
    // Both directions are set, so the order of the layers doesn't matter: for 3 and 5, mask 3
    // gains or loses 5 and mask 5 likewise 3. `at` throws for a layer outside 0 to 31.
    const auto set = [&meeting = Current()._meeting, doMeet](int from, int to) {
        Layers::Mask& mask = meeting.at(std::size_t(from));
        mask = doMeet ? mask | Layers::MaskOf(to) : mask & ~Layers::MaskOf(to);
    };
    set(a, b);
    set(b, a);
}

// ---- the frame ----

void Physics::FollowObjects() {
    // Skips the walk while the world's counter stands still. The counter is read again at the end,
    // so changes counted during the walk itself pass as seen.
    if (_placeChangesSeen == _world.placeChanges) return;
    for (RigidBody* body : _bodies) body->Follow();
    for (Collider* collider : _colliders) collider->Follow();
    _placeChangesSeen = _world.placeChanges;
}

/// During the steps an object stands where its body is, not on its way there.
void Physics::ShowBodies() {
    if (_world.time.untilNextStep < Time::FixedStep - 1e-6) return;
    for (RigidBody* body : _bodies) {
        body->Follow();
        body->Show(body->_pose);
    }
}

void Physics::ShowBetweenSteps(float t) {
    for (RigidBody* body : _bodies) body->ShowBetweenSteps(t);
}

void Physics::Step(float seconds) {
    FollowObjects();
    Simulate(seconds);
    for (RigidBody* body : _bodies) body->Show(body->_pose);
    TellContacts();
    // The member is emptied before the first callback, so triggerings noted meanwhile go to a new
    // list and not into the one being walked.
    TellTriggerings(std::exchange(_triggerings, {}));
}

void Physics::Simulate(float seconds) {
    _lastStep = seconds;
    for (RigidBody* body : _bodies) body->BeginStep(seconds);
    BringFastBodiesToTheirHits();
    // With 0 substeps Bullet makes a single step of just this length and carries no remainder of
    // time over.
    _engine->dynamics.stepSimulation(seconds, 0);
    for (RigidBody* body : _bodies) body->EndStep();
    HoldBackWhatCrossed();

    std::swap(_touches, _touchesBefore);
    _touches.clear();
    FindTouches();
    SweepReportingBodies();
    NoteWhatBegan();
    _stepCount++;
}

// ---- who is told ----

/// Calls the components on whose object's behalf something happened. They may destroy or switch off each other.
template <typename... Args>
static void TellComponents(SceneObject& object, void (Component::*callback)(Args...), Args... args) {
    // Index and size are read anew in each round, since a callback may add or remove components.
    for (std::size_t i = 0; i < object.Components().size() && !object.IsDestroyed(); i++) {
        Component& component = *object.Components()[i];
        if (!component.IsStarted() || !component.IsActiveAndEnabled()) continue;
        // A component that throws doesn't keep the others from being told.
        try {
            (component.*callback)(args...);
        } catch (...) {
            LogFailedCallback(typeid(component));
        }
    }
}

static SceneObject& ObjectToTell(const Collider& self, const RigidBody* body) {
    return body ? body->Object() : self.Object();
}

/// Who is told first may destroy or switch off the other one, who still hears of it.
void Physics::TellContacts() {
    for (const auto& [self, other, body, point, normal, impulse, position] : _contacts) {
        if (!self || !other || self->IsDestroyed()) continue;
        // A reporting body is shown where the contact happened while its components hear of it,
        // and is then put back at its pose.
        const bool isShownThere = body && body->IsReporting();
        if (isShownThere) body->Show({position, body->_shown.rotation});
        TellComponents<const Contact&>(ObjectToTell(*self, body.Get()), &Component::OnContact,
                                       {*self, *other, point, normal, impulse});
        // The callback may have destroyed the body or moved its object; if the pose version has
        // changed, the object stays where it was put.
        if (!isShownThere || !body || body->_seenVersion != body->Object().PoseVersion()) continue;  // is put elsewhere
        body->Show(body->_pose);
    }
    _contacts.clear();
}

void Physics::TellTriggerings(std::vector<Triggering> triggerings) {
    for (const auto& [self, other, hasEntered] : triggerings) {
        if (!self || !other || self->IsDestroyed()) continue;
        // Entering something that is destroyed isn't told, but leaving it is.
        if (hasEntered && other->IsDestroyed()) continue;
        TellComponents<Collider&>(ObjectToTell(*self, self->Body()),
                                  hasEntered ? &Component::OnTriggerEnter : &Component::OnTriggerExit, *other);
    }
}

}  // namespace Kite
