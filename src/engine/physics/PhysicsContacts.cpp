// What meets what: the physics' rules for Bullet, and what comes of each step.

#include <algorithm>
#include <tuple>

#include "engine/physics/Bullet.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"

#include <BulletCollision/CollisionShapes/btTriangleShape.h>

namespace Kite {

namespace {

Collider* ColliderOfPart(const btCollisionShape* shape) {
    return static_cast<Collider*>(shape->getUserPointer());
}

/// Which part of a body may meet which part of another.
bool MayPartsMeet(const btCollisionShape* a, const btCollisionShape* b) {
    const Collider *first = ColliderOfPart(a), *second = ColliderOfPart(b);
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

Physics::Engine::Engine() {
    dynamics.setGravity({0, 0, 0});  // bodies see to their forces themselves
    dynamics.setForceUpdateAllAabbs(false);
    broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&filter);
    dispatcher.setNearCallback(FindContactPoints);
    gContactAddedCallback = LiftOutOfLand;
    gCompoundChildShapePairCallback = MayPartsMeet;
    gCompoundCompoundChildShapePairCallback = MayPartsMeet;
}

std::span<Collider* const> PhysicsInternals::CollidersOf(const btCollisionObject& object) {
    if (object.getUserIndex() == int(PhysicsOwner::Body)) {
        return static_cast<const RigidBody*>(object.getUserPointer())->_solids;
    }
    return {&static_cast<const Collider*>(object.getUserPointer())->_self, 1};
}

const btCollisionShape& PhysicsInternals::ShapeOf(const Collider& collider) {
    return *collider._shape;
}

btTransform PhysicsInternals::PoseOf(const Collider& collider) {
    const Pose pose = collider.WorldPose();
    return ToBullet(pose.position + pose.rotation * collider._form->Offset(), pose.rotation);
}

bool PhysicsInternals::DoLayersMeet(const Collider& a, const Collider& b) {
    return a._physics->DoLayersMeet(a._layer, b._layer);
}

bool PhysicsPairFilter::needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const {
    const auto first = PhysicsInternals::CollidersOf(*static_cast<btCollisionObject*>(a->m_clientObject));
    const auto second = PhysicsInternals::CollidersOf(*static_cast<btCollisionObject*>(b->m_clientObject));
    if (first.empty() || second.empty()) return false;
    const Collider &one = *first.front(), &other = *second.front();
    if (one.IsTrigger() && other.IsTrigger()) return false;
    if (one.Body() == other.Body()) return false;  // the same, or both without
    const bool isTriggering = one.IsTrigger() || other.IsTrigger();
    const auto moves = [](const Collider& collider) { return collider.Body() && !collider.Body()->IsKinematic(); };
    if (!isTriggering && !moves(one) && !moves(other)) return false;
    for (const Collider* x : first) {
        for (const Collider* y : second) {
            if (PhysicsInternals::DoLayersMeet(*x, *y)) return true;
        }
    }
    return false;
}

void Physics::FindTouches() {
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
            const bool isPart = index >= 0 && std::size_t(index) < colliders.size();
            return colliders[isPart ? std::size_t(index) : 0];
        };
        Collider &a = *pick(first, deepest->m_index0), &b = *pick(second, deepest->m_index1);
        if ((a.IsTrigger() || b.IsTrigger()) && deepest->getDistance() > 0) continue;
        Touch touch;
        touch.point = FromBullet(deepest->getPositionWorldOnB());
        touch.normal = FromBullet(deepest->m_normalWorldOnB);
        touch.distance = deepest->getDistance();
        touch.isFirm = isFirm;
        AddTouch(a, b, touch);
    }
}

void Physics::AddTouch(Collider& a, Collider& b, Touch touch) {
    const auto idOf = [](const Collider& collider) {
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
void Physics::NoteWhatBegan() {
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
            NoteTriggering(*before, false, _triggerings);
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
    for (; before != _touchesBefore.end(); before++) NoteTriggering(*before, false, _triggerings);
    _touches.erase(kept, _touches.end());

    std::sort(_begun.begin(), _begun.end(), [&](const Touch& a, const Touch& b) {
        return std::tuple(a.share, pairOf(a)) < std::tuple(b.share, pairOf(b));
    });
    for (const Touch& touch : _begun) {
        NoteTriggering(touch, true, _triggerings);
        if (touch.a->_isTrigger) continue;
        NoteContact(touch, *touch.a, *touch.b, touch.normal);
        NoteContact(touch, *touch.b, *touch.a, -touch.normal);
    }
}

void Physics::NoteContact(const Touch& touch, Collider& self, Collider& other, const Vector3& normal) {
    const auto isReporting = [](const Collider& collider) { return collider._body && collider._body->_isReporting; };
    if (isReporting(other) && !isReporting(self)) return;

    const auto inverseMass = [](const Collider& collider) {
        const bool isMovable = collider._body && !collider._body->_isKinematic && collider._body->_mass > 0;
        return isMovable ? 1 / collider._body->_mass : 0;
    };
    Vector3 impulse(0);
    if (!isReporting(self)) {
        // From the speeds before the step: the simulation may spread the push over several.
        const float closing = Dot(other.VelocityAt(touch.point) - self.VelocityAt(touch.point), normal);
        const float masses = inverseMass(self) + inverseMass(other);
        if (closing > 0 && masses > 0) impulse = normal * (closing / masses);
    }
    RigidBody* const body = self._body;
    const Vector3 position =
        body ? Lerp(body->_poseBefore.position, body->_pose.position, touch.share) : self._pose.position;
    _contacts.push_back({&self, &other, body, touch.point, normal, impulse, position});
}

void Physics::NoteTriggering(const Touch& touch, bool hasEntered, std::vector<Triggering>& triggerings) {
    if (!touch.a->_isTrigger) return;
    triggerings.push_back({touch.a, touch.b, hasEntered});
    triggerings.push_back({touch.b, touch.a, hasEntered});
}

/// Ends what a collider that goes away has entered: these exits aren't told by any step.
std::vector<Physics::Triggering> Physics::LeaveTriggers(const Collider& collider) {
    std::vector<Triggering> left;
    std::erase_if(_touches, [&](const Touch& touch) {
        if (!touch.a->_isTrigger || (touch.a != &collider && touch.b != &collider)) return false;
        NoteTriggering(touch, false, left);
        return true;
    });
    return left;
}

void Physics::Forget(const Collider& collider) {
    std::erase_if(_touches, [&](const Touch& touch) { return touch.a == &collider || touch.b == &collider; });
    std::erase_if(_triggerings, [&](const Triggering& event) {
        return event.self.Get() == &collider || event.other.Get() == &collider;
    });
}

}  // namespace Kite
