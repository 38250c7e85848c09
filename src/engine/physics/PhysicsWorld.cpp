#include "engine/physics/PhysicsWorld.h"

#include <algorithm>
#include <tuple>

#include "engine/physics/Bullet.h"
#include "engine/physics/PhysicsBody.h"
#include "engine/physics/PhysicsCollider.h"

#include <BulletCollision/CollisionShapes/btTriangleShape.h>

namespace Kite {

namespace {

PhysicsCollider* ColliderOfPart(const btCollisionShape* shape) {
    return static_cast<PhysicsCollider*>(shape->getUserPointer());
}

/// Which part of a body may meet which part of another.
bool MayPartsMeet(const btCollisionShape* a, const btCollisionShape* b) {
    const PhysicsCollider *first = ColliderOfPart(a), *second = ColliderOfPart(b);
    return !first || !second || PhysicsInternals::DoLayersMeet(*first, *second);
}

/// Bullet pushes a body out of a triangle on the side where its middle is, so a wreck that tumbles deep into the land
/// would be pushed through it. Land always lifts, by as much as the body's lowest point lies below.
/// Nor does a body that grazes it catch on the seam between two triangles as on a wall.
bool LiftOutOfLand(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
                   const btCollisionObjectWrapper* b, int, int) {
    const bool isLandFirst = a->getCollisionShape()->getShapeType() == TRIANGLE_SHAPE_PROXYTYPE;
    const btCollisionObjectWrapper &land = isLandFirst ? *a : *b, &part = isLandFirst ? *b : *a;
    if (land.getCollisionShape()->getShapeType() != TRIANGLE_SHAPE_PROXYTYPE || !part.getCollisionShape()->isConvex()) {
        return false;
    }
    const auto& triangle = *static_cast<const btTriangleShape*>(land.getCollisionShape());
    btVector3 up;
    triangle.calcNormal(up);
    if (up.y() < 0) up = -up;
    up = land.getWorldTransform().getBasis() * up;
    const btVector3 push = isLandFirst ? -point.m_normalWorldOnB : point.m_normalWorldOnB;
    point.m_normalWorldOnB = isLandFirst ? -up : up;
    if (push.dot(up) > 0) return true;

    const btTransform& pose = part.getWorldTransform();
    const auto& form = *static_cast<const btConvexShape*>(part.getCollisionShape());
    const btVector3 lowest = pose * form.localGetSupportingVertex(-up * pose.getBasis());
    const btVector3 corner = land.getWorldTransform() * triangle.m_vertices1[0];
    const btVector3 surface = lowest + up * (corner - lowest).dot(up);
    point.m_positionWorldOnA = isLandFirst ? surface : lowest;
    point.m_positionWorldOnB = isLandFirst ? lowest : surface;
    point.m_localPointA = a->getCollisionObject()->getWorldTransform().invXform(point.m_positionWorldOnA);
    point.m_localPointB = b->getCollisionObject()->getWorldTransform().invXform(point.m_positionWorldOnB);
    point.m_distance1 = (lowest - surface).dot(up);
    return true;
}

/// Finds where two objects touch that have come near, each as far as it is near the other.
void FindContactPoints(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
    const btBroadphaseProxy &a = *pair.m_pProxy0, &b = *pair.m_pProxy1;
    const auto *first = static_cast<const btCollisionObject*>(a.m_clientObject),
               *second = static_cast<const btCollisionObject*>(b.m_clientObject);
    if (!dispatcher.needsCollision(first, second)) return;

    const NearPiece ofFirst(*first->getCollisionShape(), first->getWorldTransform(), b.m_aabbMin, b.m_aabbMax);
    const NearPiece ofSecond(*second->getCollisionShape(), second->getWorldTransform(), a.m_aabbMin, a.m_aabbMax);
    const btCollisionObjectWrapper one(nullptr, ofFirst.Shape(), first, ofFirst.Pose(), -1, -1);
    const btCollisionObjectWrapper other(nullptr, ofSecond.Shape(), second, ofSecond.Pose(), -1, -1);
    if (!pair.m_algorithm)
        pair.m_algorithm = dispatcher.findAlgorithm(&one, &other, nullptr, BT_CONTACT_POINT_ALGORITHMS);
    btManifoldResult points(&one, &other);
    pair.m_algorithm->processCollision(&one, &other, info, &points);
}

}  // namespace

NearPiece::NearPiece(const btCollisionShape& whole, const btTransform& pose, const btVector3& lowest,
                     const btVector3& highest)
    : _whole(whole), _pose(pose) {
    constexpr float WidestWhole = 500;  // m from its middle
    constexpr float Around = 20;        // m, so that nothing touches where it was cut
    if (whole.getShapeType() != BOX_SHAPE_PROXYTYPE) return;
    const btVector3 half = static_cast<const btBoxShape&>(whole).getHalfExtentsWithMargin();
    if (half[half.maxAxis()] <= WidestWhole) return;

    btVector3 from, to;
    btTransformAabb(lowest, highest, Around, pose.inverse(), from, to);
    from.setMax(-half);
    to.setMin(half);
    const btVector3 size = to - from;
    if (size[size.minAxis()] <= 0) return;  // it is far from there
    _piece.emplace(size / 2).setUserPointer(whole.getUserPointer());
    _pose.setOrigin(pose * ((from + to) / 2));
}

PhysicsWorld::Engine::Engine() {
    dynamics.setGravity({0, 0, 0});  // bodies see to their forces themselves
    dynamics.setForceUpdateAllAabbs(false);
    broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&filter);
    dispatcher.setNearCallback(FindContactPoints);
    gContactAddedCallback = LiftOutOfLand;
    gCompoundChildShapePairCallback = MayPartsMeet;
    gCompoundCompoundChildShapePairCallback = MayPartsMeet;
}

PhysicsWorld::PhysicsWorld() : _engine(std::make_unique<Engine>()) {
    _meeting.fill(Layers::All);
}
PhysicsWorld::~PhysicsWorld() = default;

std::span<PhysicsCollider* const> PhysicsInternals::CollidersOf(const btCollisionObject& object) {
    if (object.getUserIndex() == static_cast<int>(PhysicsOwner::Body)) {
        return static_cast<const PhysicsBody*>(object.getUserPointer())->_solids;
    }
    return {&static_cast<const PhysicsCollider*>(object.getUserPointer())->_self, 1};
}

const btCollisionShape& PhysicsInternals::ShapeOf(const PhysicsCollider& collider) {
    return *collider._shape;
}

btTransform PhysicsInternals::PoseOf(const PhysicsCollider& collider) {
    Vector3 position;
    Quaternion rotation;
    collider.GetWorldPose(position, rotation);
    return ToBullet(position + rotation * collider._form->Offset(), rotation);
}

bool PhysicsInternals::DoLayersMeet(const PhysicsCollider& a, const PhysicsCollider& b) {
    return a._world.DoLayersMeet(a._layer, b._layer);
}

bool PhysicsPairFilter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
    const auto first = PhysicsInternals::CollidersOf(*static_cast<btCollisionObject*>(a->m_clientObject));
    const auto second = PhysicsInternals::CollidersOf(*static_cast<btCollisionObject*>(b->m_clientObject));
    if (first.empty() || second.empty()) return false;
    const PhysicsCollider &one = *first.front(), &other = *second.front();
    if (one.IsTrigger() && other.IsTrigger()) return false;
    if (one.Body() == other.Body()) return false;  // the same, or both without
    const bool isTriggering = one.IsTrigger() || other.IsTrigger();
    const auto moves = [](const PhysicsCollider& collider) {
        return collider.Body() && !collider.Body()->IsKinematic();
    };
    if (!isTriggering && !moves(one) && !moves(other)) return false;
    for (const PhysicsCollider* x : first) {
        for (const PhysicsCollider* y : second) {
            if (PhysicsInternals::DoLayersMeet(*x, *y)) return true;
        }
    }
    return false;
}

void PhysicsWorld::SetLayersMeet(int a, int b, bool doMeet) {
    const auto set = [&](int from, int to) {
        Layers::Mask& mask = _meeting.at(static_cast<std::size_t>(from));
        mask = doMeet ? mask | Layers::MaskOf(to) : mask & ~Layers::MaskOf(to);
    };
    set(a, b);
    set(b, a);
}

void PhysicsWorld::Step(float seconds) {
    if (!(seconds > 0) || !std::isfinite(seconds)) return;
    _contacts.clear();
    _triggerings.clear();
    _lastStep = seconds;
    for (PhysicsBody* body : _bodies) body->BeginStep(seconds, gravity);
    BringFastBodiesToTheirHits();
    _engine->dynamics.stepSimulation(seconds, 0);
    for (PhysicsBody* body : _bodies) body->EndStep();
    HoldBackWhatCrossed();

    std::swap(_touches, _touchesBefore);
    _touches.clear();
    FindTouches();
    SweepReportingBodies();
    TellWhatBegan();
    _stepCount++;
}

void PhysicsWorld::FindTouches() {
    constexpr float InTouch = 0.005f;
    for (int i = 0; i < _engine->dispatcher.getNumManifolds(); i++) {
        const btPersistentManifold& pair = *_engine->dispatcher.getManifoldByIndexInternal(i);
        const btManifoldPoint* deepest = nullptr;
        bool isFirm = false;
        for (int j = 0; j < pair.getNumContacts(); j++) {
            const btManifoldPoint& point = pair.getContactPoint(j);
            if (!deepest || point.getDistance() < deepest->getDistance()) deepest = &point;
            // A fast body is slowed down before it arrives, and touches in the next step only.
            isFirm |= point.getDistance() <= InTouch || point.getAppliedImpulse() > 0;
        }
        if (!deepest) continue;
        const auto first = PhysicsInternals::CollidersOf(*pair.getBody0()),
                   second = PhysicsInternals::CollidersOf(*pair.getBody1());
        if (first.empty() || second.empty()) continue;
        const auto pick = [](auto colliders, int index) {
            const bool isPart = index >= 0 && static_cast<std::size_t>(index) < colliders.size();
            return colliders[isPart ? static_cast<std::size_t>(index) : 0];
        };
        PhysicsCollider &a = *pick(first, deepest->m_index0), &b = *pick(second, deepest->m_index1);
        if ((a.IsTrigger() || b.IsTrigger()) && deepest->getDistance() > 0) continue;
        Touch touch;
        touch.point = FromBullet(deepest->getPositionWorldOnB());
        touch.normal = FromBullet(deepest->m_normalWorldOnB);
        touch.distance = deepest->getDistance();
        touch.isFirm = isFirm;
        AddTouch(a, b, touch);
    }
}

void PhysicsWorld::AddTouch(PhysicsCollider& a, PhysicsCollider& b, Touch touch) {
    const auto idOf = [](const PhysicsCollider& collider) {
        return collider._body && !collider._isTrigger ? collider._body->_id : collider._id;
    };
    touch.a = &a;
    touch.b = &b;
    touch.first = idOf(a);
    touch.second = idOf(b);
    if (b._isTrigger || (!a._isTrigger && touch.second < touch.first)) {
        std::swap(touch.a, touch.b);
        std::swap(touch.first, touch.second);
        touch.normal = -touch.normal;
    }
    _touches.push_back(touch);
}

/// Compares what touches now with what touched before.
void PhysicsWorld::TellWhatBegan() {
    const auto pairOf = [](const Touch& touch) { return std::pair(touch.first, touch.second); };
    std::sort(_touches.begin(), _touches.end(), [&](const Touch& a, const Touch& b) {
        return std::tuple(pairOf(a), a.share, a.distance) < std::tuple(pairOf(b), b.share, b.distance);
    });

    _begun.clear();
    auto before = _touchesBefore.begin();
    auto kept = _touches.begin();
    for (auto touch = _touches.begin(); touch != _touches.end();) {
        const auto pair = pairOf(*touch);
        Touch whole = *touch;  // the first that met, or the deepest, stands for the pair
        for (; touch != _touches.end() && pairOf(*touch) == pair; touch++) whole.isFirm |= touch->isFirm;

        for (; before != _touchesBefore.end() && pairOf(*before) < pair; before++) {
            TellTriggering(*before, false, _triggerings);
        }
        if (before != _touchesBefore.end() && pairOf(*before) == pair) {
            before++;
        } else if (whole.isFirm) {
            _begun.push_back(whole);
        } else {
            continue;
        }
        *kept++ = whole;
    }
    for (; before != _touchesBefore.end(); before++) TellTriggering(*before, false, _triggerings);
    _touches.erase(kept, _touches.end());

    std::sort(_begun.begin(), _begun.end(), [&](const Touch& a, const Touch& b) {
        return std::tuple(a.share, pairOf(a)) < std::tuple(b.share, pairOf(b));
    });
    for (const Touch& touch : _begun) {
        TellTriggering(touch, true, _triggerings);
        if (touch.a->_isTrigger) continue;
        TellContact(touch, *touch.a, *touch.b, touch.normal);
        TellContact(touch, *touch.b, *touch.a, -touch.normal);
    }
}

void PhysicsWorld::TellContact(const Touch& touch, PhysicsCollider& self, PhysicsCollider& other,
                               const Vector3& normal) {
    const auto isReporting = [](const PhysicsCollider& collider) {
        return collider._body && collider._body->_isReporting;
    };
    if (isReporting(other) && !isReporting(self)) return;

    const auto inverseMass = [](const PhysicsCollider& collider) {
        const bool isMovable = collider._body && !collider._body->_isKinematic && collider._body->_mass > 0;
        return isMovable ? 1 / collider._body->_mass : 0;
    };
    PhysicsContact contact{&self, &other, touch.point, normal, ZeroVector, self._position};
    if (!isReporting(self)) {
        // From the speeds before the step: the simulation may spread the push over several.
        const float closing = Dot(other.VelocityAt(touch.point) - self.VelocityAt(touch.point), normal);
        const float masses = inverseMass(self) + inverseMass(other);
        if (closing > 0 && masses > 0) contact.impulse = normal * (closing / masses);
    }
    if (self._body) contact.position = Lerp(self._body->_positionBefore, self._body->_position, touch.share);
    _contacts.push_back(contact);
}

void PhysicsWorld::TellTriggering(const Touch& touch, bool hasEntered, std::vector<PhysicsTriggering>& told) const {
    if (!touch.a->_isTrigger) return;
    told.push_back({touch.a, touch.b, hasEntered});
    told.push_back({touch.b, touch.a, hasEntered});
}

std::vector<PhysicsTriggering> PhysicsWorld::LeaveTriggers(PhysicsCollider& collider) {
    std::vector<PhysicsTriggering> told;
    std::erase_if(_touches, [&](const Touch& touch) {
        if (!touch.a->_isTrigger || (touch.a != &collider && touch.b != &collider)) return false;
        TellTriggering(touch, false, told);
        return true;
    });
    return told;
}

void PhysicsWorld::Forget(PhysicsCollider& collider) {
    std::erase_if(_touches, [&](const Touch& touch) { return touch.a == &collider || touch.b == &collider; });
    const auto forget = [&](auto& events) {
        for (auto& event : events) {
            if (event.self == &collider) event.self = nullptr;
            if (event.other == &collider) event.other = nullptr;
        }
    };
    forget(_contacts);
    forget(_triggerings);
}

}  // namespace Kite
