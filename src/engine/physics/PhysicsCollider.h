#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/Math.h"
#include "engine/graphics/Bounds.h"
#include "engine/physics/CollisionShape.h"

class btCollisionObject;
class btCollisionShape;

namespace Kite {

class Collider;
class PhysicsBody;
class PhysicsWorld;

/// One solid form, or one trigger volume, in a physics world. It belongs to a body and moves with it, or stands for
/// itself and is moved by its owner. Set it up first, then switch it on.
class PhysicsCollider {
public:
    explicit PhysicsCollider(PhysicsWorld& world);
    ~PhysicsCollider();
    PhysicsCollider(const PhysicsCollider&) = delete;
    PhysicsCollider& operator=(const PhysicsCollider&) = delete;

    void SetShape(CollisionShape::Shared shape, const Vector3& scale = Vector3(1));
    void SetBody(PhysicsBody* body);
    /// In the body's axes, or in the world if it has no body.
    void SetPose(const Vector3& position, const Quaternion& rotation);
    void SetLayer(int layer);
    /// Triggers push nobody and only tell what enters and leaves them.
    void SetTrigger(bool isTrigger);
    void SetEnabled(bool isEnabled);

    PhysicsBody* Body() const { return _body; }
    int Layer() const { return _layer; }
    bool IsTrigger() const { return _isTrigger; }
    bool IsEnabled() const { return _isEnabled; }
    Bounds WorldBounds() const;
    /// The box around it if it were there.
    Bounds BoundsAt(const Vector3& position, const Quaternion& rotation) const;

    /// Whom it stands for in a scene, if there is one.
    Collider* component = nullptr;

private:
    /// Where it is in the world.
    void GetWorldPose(Vector3& position, Quaternion& rotation) const;
    bool IsObject() const { return !_body || _isTrigger; }
    void Change(const auto& change);
    void PutIn();
    void TakeOut();
    void MoveObject();
    /// As the last step began; of one that is moved by hand, the way since the step before.
    Vector3 VelocityAt(const Vector3& point) const;

    PhysicsWorld& _world;
    PhysicsCollider* const _self = this;  // a list of one, where a body has a list of its parts
    std::uint32_t _id;
    CollisionShape::Shared _form;
    Vector3 _scale{1};
    PhysicsBody* _body = nullptr;
    Vector3 _position{0};
    Quaternion _rotation{1, 0, 0, 0};
    int _layer = 0;
    bool _isTrigger = false, _isEnabled = false, _isIn = false;

    std::unique_ptr<btCollisionShape> _shape;
    std::unique_ptr<btCollisionObject> _object;  // none while it is part of a body's form

    // How it was moved by hand between the last two steps.
    std::uint32_t _movedInStep = 0;
    Vector3 _positionBefore{0};

    friend class PhysicsBody;
    friend class PhysicsWorld;
    friend struct PhysicsInternals;
};

}  // namespace Kite
