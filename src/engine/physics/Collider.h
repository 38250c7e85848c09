#pragma once

#include <memory>

#include "engine/graphics/Bounds.h"
#include "engine/physics/CollisionShape.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

class btCollisionObject;
class btCollisionShape;

namespace Kite {

class Physics;
class RigidBody;

/// Gives its object a solid form, or makes it a trigger that pushes nobody and only tells what enters and leaves. It
/// belongs to the nearest rigid body at or above its object; without one it stands still or is moved with its object.
/// Its layer is that of its object.
class Collider : public Component {
public:
    Collider();
    ~Collider() override;

    /// None if it stands for itself.
    RigidBody* Body() const { return _body; }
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
    void Leave();
    void Change(const auto& change);
    void PutIn();
    void TakeOut();

    void FindBody();
    void StandAlone();
    void Follow();
    void Move(const Pose& pose);
    void MoveObject();
    Pose FindPose() const;
    Pose WorldPose() const;
    Vector3 VelocityAt(const Vector3& point) const;

    bool _isTrigger = false;

    std::shared_ptr<Physics> _physics;  // while it takes part
    Collider* const _self = this;       // a list of one, where a body has a list of its parts
    std::uint32_t _id = 0;
    RigidBody* _body = nullptr;
    int _layer = 0;
    Vector3 _scale{1};
    Pose _pose;  // in the body's axes, or in the world if it has no body

    CollisionShape::Shared _form;
    std::unique_ptr<btCollisionShape> _shape;    // while it can be met
    std::unique_ptr<btCollisionObject> _object;  // none while it is part of a body's form

    // How it was moved by hand between the last two steps.
    std::uint32_t _movedInStep = 0;
    Vector3 _positionBefore{0};

    std::uint32_t _seenVersion = 0;
    const SceneObject *_seenParent = nullptr, *_seenRoot = nullptr;

    friend class Physics;
    friend class RigidBody;
    friend struct PhysicsInternals;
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
    static void Describe(Type<CapsuleCollider>& type);

protected:
    CollisionShape::Shared MakeShape() const override { return CollisionShape::Capsule(_radius, _height, int(_axis)); }

private:
    float _radius = 0.5f, _height = 2;  // from tip to tip
    Along _axis = Along::Y;
};

}  // namespace Kite
