#include <algorithm>

#include "engine/physics/Bullet.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

namespace Kite {

namespace {

/// Beyond this, single precision finds no surface any more.
constexpr float LongestRay = 1e6f;

bool IsWantedByQuery(const Collider& collider, Layers::Mask layers, Triggers triggers) {
    if (collider.IsDestroyed()) return false;
    return Layers::Contains(layers, collider.Object().Layer()) &&
           (triggers == Triggers::Include || !collider.IsTrigger());
}

/// The nearest hit within one collider.
struct RayHitInCollider : btCollisionWorld::RayResultCallback {
    btVector3 normal{0, 0, 0};
    btMatrix3x3 turn;
    bool isLand = false;

    btScalar addSingleResult(btCollisionWorld::LocalRayResult& hit, bool isNormalInWorld) override {
        if (isLand && hit.m_hitNormalLocal.y() < 0) return m_closestHitFraction;  // from below ground
        m_closestHitFraction = hit.m_hitFraction;
        m_collisionObject = hit.m_collisionObject;
        normal = isNormalInWorld ? hit.m_hitNormalLocal : turn * hit.m_hitNormalLocal;
        return m_closestHitFraction;
    }
};

/// Walks along a ray through the boxes that it crosses.
struct RayWalk : btBroadphaseRayCallback {
    btVector3 from, direction;
    Layers::Mask layers;
    Triggers triggers;
    bool isForStandingOnly = false;
    const SceneObject* leftOut = nullptr;
    Collider* nearest = nullptr;  // so far
    Vector3 normal{0};
    float distance;  // to it, or how far to look

    RayWalk(const Vector3& origin, const Vector3& unit, float length, Layers::Mask layers, Triggers triggers)
        : from(ToBullet(origin)), direction(ToBullet(unit)), layers(layers), triggers(triggers), distance(length) {
        for (int i = 0; i < 3; i++) {
            m_rayDirectionInverse[i] = direction[i] == 0 ? BT_LARGE_FLOAT : 1 / direction[i];
            m_signs[i] = m_rayDirectionInverse[i] < 0;
        }
        m_lambda_max = length;
    }

    bool process(const btBroadphaseProxy* proxy) override {
        const auto& object = *static_cast<const btCollisionObject*>(proxy->m_clientObject);
        for (Collider* collider : PhysicsInternals::CollidersOf(object)) {
            if (isForStandingOnly && collider->Body()) continue;
            if (!IsWantedByQuery(*collider, layers, triggers)) continue;
            if (!leftOut || !collider->Object().IsChildOf(*leftOut)) Cast(object, *collider);
        }
        m_lambda_max = distance;
        return true;
    }

    void Cast(const btCollisionObject& object, Collider& collider) {
        const btCollisionShape& shape = PhysicsInternals::ShapeOf(collider);
        const btTransform pose = PhysicsInternals::PoseOf(collider);
        if (shape.getShapeType() == BOX_SHAPE_PROXYTYPE)
            return CastAtBox(static_cast<const btBoxShape&>(shape), pose, collider);

        // Only the stretch within the collider's box: a long ray would lose its precision.
        btVector3 lowest, highest;
        shape.getAabb(pose, lowest, highest);
        float start = 0, end = distance;
        for (int i = 0; i < 3; i++) {
            if (direction[i] == 0) {
                if (from[i] < lowest[i] || from[i] > highest[i]) return;
                continue;
            }
            const float a = (lowest[i] - from[i]) / direction[i], b = (highest[i] - from[i]) / direction[i];
            start = std::max(start, std::min(a, b));
            end = std::min(end, std::max(a, b));
        }
        if (start > end) return;
        const float slack = 0.01f + (end - start) * 0.01f;
        start = std::max(0.0f, start - slack);
        end = std::min(distance, end + slack);

        RayHitInCollider found;
        // Bullet takes the land's lower side for its front.
        found.isLand = shape.getShapeType() == TERRAIN_SHAPE_PROXYTYPE;
        if (!found.isLand) found.m_flags = btTriangleRaycastCallback::kF_FilterBackfaces;
        found.turn = pose.getBasis();
        const btTransform here(btQuaternion::getIdentity(), from + direction * start),
            there(btQuaternion::getIdentity(), from + direction * end);
        btCollisionWorld::rayTestSingle(here, there, const_cast<btCollisionObject*>(&object), &shape, pose, found);
        if (!found.hasHit()) return;
        nearest = &collider;
        distance = start + (end - start) * found.m_closestHitFraction;
        normal = FromBullet(found.normal);
    }

    /// Exact. Bullet's search for convex forms gives up on slanting rays when a box is as large as the sea.
    void CastAtBox(const btBoxShape& box, const btTransform& pose, Collider& collider) {
        const btVector3 half = box.getHalfExtentsWithMargin();
        const btVector3 origin = pose.invXform(from), way = direction * pose.getBasis();
        float entry = -BT_LARGE_FLOAT, exit = distance;
        int face = 0;
        for (int i = 0; i < 3; i++) {
            if (way[i] == 0) {
                if (std::fabs(origin[i]) > half[i]) return;
                continue;
            }
            const float side = std::copysign(half[i], way[i]);
            const float near = (-side - origin[i]) / way[i];
            if (near > entry) entry = near, face = i;
            exit = std::min(exit, (side - origin[i]) / way[i]);
        }
        if (entry < 0 || entry > exit) return;  // from within, or past it
        nearest = &collider;
        distance = entry;
        normal = FromBullet(pose.getBasis().getColumn(face) * -std::copysign(1.0f, way[face]));
    }
};

/// All colliders whose object lies in a box.
template <typename Visit>
struct BoxWalk : btBroadphaseAabbCallback {
    explicit BoxWalk(const Visit& visit) : visit(visit) {}
    bool process(const btBroadphaseProxy* proxy) override {
        const auto& object = *static_cast<const btCollisionObject*>(proxy->m_clientObject);
        for (Collider* collider : PhysicsInternals::CollidersOf(object)) visit(object, *collider);
        return true;
    }
    const Visit& visit;
};

struct SphereTouch : btManifoldResult {
    using btManifoldResult::btManifoldResult;
    void addContactPoint(const btVector3&, const btVector3&, btScalar distance) override {
        isTouching |= distance <= 0;
    }
    bool isTouching = false;
};

struct SweepHit : btCollisionWorld::ConvexResultCallback {
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& hit, bool isNormalInWorld) override {
        m_closestHitFraction = hit.m_hitFraction;
        normal = isNormalInWorld ? hit.m_hitNormalLocal
                                 : hit.m_hitCollisionObject->getWorldTransform().getBasis() * hit.m_hitNormalLocal;
        point = hit.m_hitPointLocal;
        return m_closestHitFraction;
    }
    btVector3 normal{0, 0, 0}, point{0, 0, 0};
};

}  // namespace

RayHit Physics::Raycast(const Vector3& origin, const Vector3& direction, float maxDistance, Layers::Mask layers,
                        Triggers triggers, const SceneObject* leftOut) {
    Physics& physics = Current();
    physics.FollowObjects();
    const Vector3 unit = Normalize(direction);
    if (!IsFinite(origin) || unit == ZeroVector || !(maxDistance > 0)) return {};
    RayWalk walk(origin, unit, std::min(maxDistance, LongestRay), layers, triggers);
    walk.leftOut = leftOut;
    physics._engine->broadphase.rayTest(walk.from, walk.from + walk.direction * walk.distance, walk);
    if (!walk.nearest) return {};
    return {walk.nearest, origin + unit * walk.distance, walk.normal, walk.distance};
}

RayHit Physics::Linecast(const Vector3& from, const Vector3& to, Layers::Mask layers, Triggers triggers) {
    return Raycast(from, to - from, Distance(from, to), layers, triggers);
}

int Physics::OverlapSphere(const Vector3& center, float radius, std::span<Collider*> found, Layers::Mask layers,
                           Triggers triggers) {
    Physics& physics = Current();
    physics.FollowObjects();
    if (!IsFinite(center) || !(radius >= 0) || !std::isfinite(radius)) return 0;
    btSphereShape sphere(radius);
    btCollisionObject object;
    object.setCollisionShape(&sphere);
    object.setWorldTransform(btTransform(btQuaternion::getIdentity(), ToBullet(center)));
    const btCollisionObjectWrapper ball(nullptr, &sphere, &object, object.getWorldTransform(), -1, -1);

    Engine& engine = *physics._engine;
    std::size_t count = 0;
    const auto look = [&](const btCollisionObject& other, Collider& collider) {
        if (count == found.size() || !IsWantedByQuery(collider, layers, triggers)) return;
        const btTransform pose = PhysicsInternals::PoseOf(collider);
        const btCollisionObjectWrapper form(nullptr, &PhysicsInternals::ShapeOf(collider), &other, pose, -1, -1);
        SphereTouch touch(&ball, &form);
        btCollisionAlgorithm* algorithm =
            engine.dispatcher.findAlgorithm(&ball, &form, nullptr, BT_CLOSEST_POINT_ALGORITHMS);
        algorithm->processCollision(&ball, &form, engine.dynamics.getDispatchInfo(), &touch);
        algorithm->~btCollisionAlgorithm();
        engine.dispatcher.freeCollisionAlgorithm(algorithm);
        if (touch.isTouching) found[count++] = &collider;
    };
    BoxWalk walk(look);
    const btVector3 reach(radius, radius, radius);
    engine.broadphase.aabbTest(ToBullet(center) - reach, ToBullet(center) + reach, walk);
    return int(count);
}

/// What a body's part could meet near the way from one place to another.
template <typename Visit>
void Physics::VisitNear(const Collider& part, const btVector3& from, const btVector3& to, const Visit& visit) const {
    const auto look = [&](const btCollisionObject& object, Collider& other) {
        if (other._body == part._body || other._isTrigger || !PhysicsInternals::DoLayersMeet(part, other)) return;
        visit(object, other);
    };
    BoxWalk walk(look);
    const btTransform pose = PhysicsInternals::PoseOf(part);
    btVector3 lowest, highest;
    part._shape->getAabb(pose, lowest, highest);
    btVector3 first = from, last = from;
    first.setMin(to);
    last.setMax(to);
    const btVector3 reach = (to - from).absolute();  // others may come as far towards it
    _engine->broadphase.aabbTest(lowest - pose.getOrigin() + first - reach, highest - pose.getOrigin() + last + reach,
                                 walk);
}

namespace {

SweepHit CastPart(const Collider& part, const btVector3& from, const btVector3& to, const btCollisionObject& object,
                  const Collider& other) {
    const btMatrix3x3 turn = PhysicsInternals::PoseOf(part).getBasis();
    const auto& shape = static_cast<const btConvexShape&>(PhysicsInternals::ShapeOf(part));
    btVector3 lowest, highest;
    shape.getAabb(btTransform(turn, from), lowest, highest);
    const btVector3 reach = (to - from).absolute();
    const NearPiece piece(PhysicsInternals::ShapeOf(other), PhysicsInternals::PoseOf(other), lowest - reach,
                          highest + reach);
    SweepHit hit;
    btCollisionWorld::objectQuerySingle(&shape, btTransform(turn, from), btTransform(turn, to),
                                        const_cast<btCollisionObject*>(&object), piece.Shape(), piece.Pose(), hit, 0);
    return hit;
}

}  // namespace

/// Bullet looks ahead only for bodies of a single convex form. So a body that would dive too deep into
/// something is first brought to where it touches, and the simulation goes on from there.
void Physics::BringFastBodiesToTheirHits() {
    const auto isLookingAhead = [](const RigidBody* body) {
        return body && body->_isContinuous && !body->_isReporting && !body->_isKinematic;
    };
    for (RigidBody* body : _bodies) {
        body->_share = 1;
        const btVector3 way = ToBullet(body->_velocityBefore * _lastStep);
        if (!isLookingAhead(body) || way.length() <= body->_safeDepth) continue;
        for (const Collider* part : body->_solids) {
            const btVector3 start = PhysicsInternals::PoseOf(*part).getOrigin();
            VisitNear(*part, start, start + way, [&](const btCollisionObject& object, Collider& other) {
                if (other._body && other._body->_isReporting) return;  // it stops nobody
                // Two that both look ahead are brought together half way; anything else is met where it is.
                const btVector3 itsWay = isLookingAhead(other._body)
                                             ? ToBullet(other._body->_velocityBefore * _lastStep)
                                             : btVector3(0, 0, 0);
                const btVector3 seenWay = way - itsWay;
                const SweepHit hit = CastPart(*part, start, start + seenWay, object, other);
                if (!hit.hasHit()) return;
                const float depth = -hit.normal.dot(seenWay) * (1 - hit.m_closestHitFraction);
                if (depth <= body->_safeDepth || hit.m_closestHitFraction >= body->_share) return;
                body->_share = hit.m_closestHitFraction;
                body->_hitNormal = FromBullet(hit.normal);
            });
        }
    }
    constexpr float IntoContact = 0.01f;  // so that the simulation doesn't take it for a near miss
    for (RigidBody* body : _bodies) {
        if (body->_share == 1) continue;
        body->Advance(body->_velocityBefore * _lastStep * body->_share - body->_hitNormal * IntoContact);
    }
}

/// A wreck that tumbles fast enough can turn itself past what it has hit. Its middle never gets there.
void Physics::HoldBackWhatCrossed() {
    for (RigidBody* body : _bodies) {
        if (!body->_isContinuous || body->_isReporting || body->_isKinematic || body->_solids.empty()) continue;
        const Vector3 from = body->_centerBefore, way = body->CenterInWorld(body->_pose) - from;
        const float length = Length(way);
        if (length <= body->_safeDepth) continue;
        RayWalk walk(from, way / length, length, _meeting[std::size_t(body->_solids.front()->_layer)],
                     Triggers::Ignore);
        walk.isForStandingOnly = true;
        _engine->broadphase.rayTest(walk.from, ToBullet(from + way), walk);
        if (walk.nearest) body->StopAt(from + way * (walk.distance / length), walk.normal);
    }
}

/// What reports without pushing isn't stopped by anything: look back along the way that it flew in this step.
void Physics::SweepReportingBodies() {
    for (const RigidBody* body : _bodies) {
        if (!body->_isReporting || !body->_isContinuous || body->_pose.position == body->_poseBefore.position) continue;
        const btVector3 way = ToBullet(body->_pose.position - body->_poseBefore.position);
        for (Collider* part : body->_solids) {
            const btVector3 end = PhysicsInternals::PoseOf(*part).getOrigin();
            VisitNear(*part, end - way, end, [&](const btCollisionObject& object, Collider& other) {
                // The other one has moved, too: seen from it, this one flew another way.
                const btVector3 itsWay = ToBullet(other.VelocityAt(FromBullet(end)) * _lastStep);
                const SweepHit hit = CastPart(*part, end - way + itsWay, end, object, other);
                if (!hit.hasHit()) return;
                Touch touch;
                touch.point = FromBullet(hit.point);
                touch.normal = FromBullet(hit.normal);
                touch.share = hit.m_closestHitFraction;
                touch.isFirm = true;
                AddTouch(*part, other, touch);
            });
        }
    }
}

}  // namespace Kite
