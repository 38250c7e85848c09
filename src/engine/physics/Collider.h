#pragma once

#include <memory>

#include "engine/graphics/Bounds.h"
#include "engine/physics/PhysicsCollider.h"
#include "engine/scene/Component.h"

namespace Kite {

class Physics;
class RigidBody;

/// Gives its object a solid form, or makes it a trigger that only tells what enters and leaves. It belongs to the
/// nearest rigid body at or above its object; without one it stands still or is moved with its object. Its layer is
/// that of its object.
class Collider : public Component {
public:
    ~Collider() override;

    /// None if it stands for itself.
    RigidBody* Body() const { return _body.Get(); }
    bool IsTrigger() const { return _isTrigger; }
    void SetTrigger(bool isTrigger);
    /// The upright box around it where its object is shown now. Without size while it is inactive.
    Bounds WorldBounds() const;

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Type<Collider>& type);

protected:
    /// None if there is nothing to build it from yet.
    virtual CollisionShape::Shared MakeShape() const = 0;
    void ShapeHasChanged();

    Vector3 _center{0};  // of the form, in the object's axes

private:
    void FindBody();
    void Follow();
    void FollowInBody();

    bool _isTrigger = false;

    std::shared_ptr<Physics> _physics;  // while it takes part
    std::unique_ptr<PhysicsCollider> _collider;
    Ref<RigidBody> _body;

    std::uint32_t _seenVersion = 0;
    const SceneObject *_seenParent = nullptr, *_seenRoot = nullptr;
    Vector3 _seenScale{0};
    bool _isPlacedInBody = false;
    Vector3 _positionInBody{0};
    Quaternion _rotationInBody{1, 0, 0, 0};

    friend class Physics;
    friend class RigidBody;
};

class BoxCollider : public Collider {
public:
    using Base = Collider;
    void SetBox(const Vector3& center, const Vector3& size);
    static void Describe(Type<BoxCollider>& type);

protected:
    CollisionShape::Shared MakeShape() const override { return CollisionShape::Box(_size); }

private:
    Vector3 _size{1};
};

class SphereCollider : public Collider {
public:
    using Base = Collider;
    void SetSphere(const Vector3& center, float radius);
    static void Describe(Type<SphereCollider>& type);

protected:
    CollisionShape::Shared MakeShape() const override { return CollisionShape::Sphere(_radius); }

private:
    float _radius = 0.5f;
};

class CapsuleCollider : public Collider {
public:
    using Base = Collider;
    enum class Along { X, Y, Z };
    /// `height` from tip to tip.
    void SetCapsule(const Vector3& center, float radius, float height, Along axis = Along::Y);
    static void Describe(Type<CapsuleCollider>& type);

protected:
    CollisionShape::Shared MakeShape() const override {
        return CollisionShape::Capsule(_radius, _height, static_cast<int>(_axis));
    }

private:
    float _radius = 0.5f, _height = 2;
    Along _axis = Along::Y;
};

}  // namespace Kite
