#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Math.h"

class btCompoundShape;
class btRigidBody;

namespace Kite {

class PhysicsCollider;
class PhysicsWorld;

/// A rigid body: it has mass, is moved by forces and pushed by what it meets. Its form are the colliders that belong
/// to it. What is written can be read back at once; forces act in the next step. Values that are not finite are
/// refused with an error in the log.
class PhysicsBody {
public:
    explicit PhysicsBody(PhysicsWorld& world);
    ~PhysicsBody();
    PhysicsBody(const PhysicsBody&) = delete;
    PhysicsBody& operator=(const PhysicsBody&) = delete;

    /// Only while switched on does it move and meet others.
    void SetEnabled(bool isEnabled);
    bool IsEnabled() const { return _isEnabled; }

    // ---- motion ----
    Vector3 Position() const { return _position; }
    Quaternion Rotation() const { return _rotation; }
    /// Puts it there at once, without a way in between.
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);
    /// Between the last two steps: 0 is the pose before the last step, 1 the one after it.
    void PoseBetweenSteps(float t, Vector3& position, Quaternion& rotation) const;

    Vector3 Velocity() const;  // of the centre of mass
    void SetVelocity(const Vector3& velocity);
    Vector3 AngularVelocity() const;  // radians a second, in the world's axes
    void SetAngularVelocity(const Vector3& velocity);
    Vector3 VelocityAt(const Vector3& point) const;

    // ---- what moves it: continuous forces in newtons, for the length of the next step ----
    void AddForce(const Vector3& force);
    void AddForceAt(const Vector3& force, const Vector3& point);
    void AddTorque(const Vector3& torque);
    /// Pushes away from the centre, less the further its nearest part is away, and nothing from `radius` on.
    void AddExplosionForce(float strength, const Vector3& center, float radius);

    // ---- what it is like ----
    float Mass() const { return _mass; }
    /// Kilograms. A body of mass 0 falls and keeps its velocity, but forces don't move it.
    void SetMass(float mass);
    /// In the body's axes. Unless given, it follows from the colliders.
    Vector3 CenterOfMass() const { return _centerOfMass; }
    void SetCenterOfMass(const Vector3& center);
    /// About the centre of mass, along the body's axes turned by `rotation`. About an axis of 0 it can't be turned by
    /// torque. Unless given, it follows from mass and colliders.
    Vector3 Inertia() const { return _inertia; }
    void SetInertia(const Vector3& inertia, const Quaternion& rotation = NoRotation);
    /// The share of the velocity that is lost in a second, while it is small.
    float Drag() const { return _drag; }
    void SetDrag(float drag);
    float AngularDrag() const { return _angularDrag; }
    void SetAngularDrag(float drag);

    bool UsesGravity() const { return _usesGravity; }
    void SetUsesGravity(bool usesGravity) { _usesGravity = usesGravity; }
    bool IsKinematic() const { return _isKinematic; }
    /// Moved by writing its pose alone; it pushes others and isn't pushed.
    void SetKinematic(bool isKinematic);
    bool IsRotationFrozen() const { return _isRotationFrozen; }
    void SetRotationFrozen(bool isFrozen);
    bool IsContinuous() const { return _isContinuous; }
    /// Doesn't pass through thin things between two steps, however fast it is.
    void SetContinuous(bool isContinuous);
    bool IsReporting() const { return _isReporting; }
    /// Passes through everything and is told what it touches; the others aren't told.
    void SetReporting(bool isReporting);

private:
    void Change(const auto& change);
    void PutIn();
    void TakeOut();
    void Rebuild();
    void TakeMassFromColliders();
    void MovePart(PhysicsCollider& collider);
    void Place();
    void MoveTriggers();
    void BeginStep(float seconds, const Vector3& gravity);
    void Advance(const Vector3& way);
    void EndStep();
    void StopAt(const Vector3& surface, const Vector3& normal);
    Vector3 TurnedBy(const Vector3& torque) const;
    Vector3 WorldCenterOfMass() const { return _position + _rotation * _centerOfMass; }

    PhysicsWorld& _world;
    std::uint32_t _id;
    std::unique_ptr<btCompoundShape> _shape;
    std::unique_ptr<btRigidBody> _body;
    std::vector<PhysicsCollider*> _colliders;  // all that belong to it
    std::vector<PhysicsCollider*> _solids;     // those that make up its form, in the order of its parts

    Vector3 _position{0}, _positionBefore{0};
    Quaternion _rotation{1, 0, 0, 0}, _rotationBefore{1, 0, 0, 0};
    Vector3 _velocityBefore{0}, _turningBefore{0};  // as the last step began, with its forces
    Vector3 _centerBefore{0};
    float _safeDepth = 0;  // it may dive so deep into something and is still pushed out where it came in
    float _share = 1;      // of the next step's way, until it hits something
    Vector3 _hitNormal{0};
    Vector3 _force{0}, _torque{0};

    float _mass = 1, _drag = 0, _angularDrag = 0.05f;
    Vector3 _centerOfMass{0}, _inertia{1};
    Quaternion _inertiaRotation{1, 0, 0, 0};
    bool _hasOwnCenter = false, _hasOwnInertia = false;
    bool _isEnabled = false, _isIn = false;
    bool _usesGravity = true, _isKinematic = false, _isRotationFrozen = false, _isContinuous = false,
         _isReporting = false;

    friend class PhysicsCollider;
    friend class PhysicsWorld;
    friend struct PhysicsInternals;
};

}  // namespace Kite
