#pragma once

#include <memory>

#include "engine/physics/PhysicsBody.h"
#include "engine/scene/Component.h"

namespace Kite {

class Physics;

/// Lets its object move by forces. All colliders below it are its form, as far as no other body stands between.
/// Object and body are always in the same place: writing the one moves the other at once. Between two steps the
/// object is shown on its way from the one to the other.
///
/// Forces, velocities and mass are those of PhysicsBody.h, where their rules stand, too.
class RigidBody : public Component {
public:
    ~RigidBody() override;

    Vector3 Position() const { return Followed().Position(); }
    Quaternion Rotation() const { return Followed().Rotation(); }
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);

    Vector3 Velocity() const { return Body().Velocity(); }
    void SetVelocity(const Vector3& velocity) { Body().SetVelocity(velocity); }
    Vector3 AngularVelocity() const { return Body().AngularVelocity(); }
    void SetAngularVelocity(const Vector3& velocity) { Body().SetAngularVelocity(velocity); }
    Vector3 VelocityAt(const Vector3& point) const { return Followed().VelocityAt(point); }

    void AddForce(const Vector3& force) { Body().AddForce(force); }
    void AddForceAt(const Vector3& force, const Vector3& point) { Followed().AddForceAt(force, point); }
    void AddTorque(const Vector3& torque) { Body().AddTorque(torque); }
    void AddExplosionForce(float strength, const Vector3& center, float radius) {
        Followed().AddExplosionForce(strength, center, radius);
    }

    float Mass() const { return _mass; }
    void SetMass(float mass);
    float Drag() const { return _drag; }
    void SetDrag(float drag);
    float AngularDrag() const { return _angularDrag; }
    void SetAngularDrag(float drag);
    Vector3 CenterOfMass() const { return Body().CenterOfMass(); }
    void SetCenterOfMass(const Vector3& center) { Body().SetCenterOfMass(center); }
    Vector3 Inertia() const { return Body().Inertia(); }
    void SetInertia(const Vector3& inertia, const Quaternion& rotation = NoRotation) {
        Body().SetInertia(inertia, rotation);
    }

    bool UsesGravity() const { return _usesGravity; }
    void SetUsesGravity(bool usesGravity);
    bool IsKinematic() const { return _isKinematic; }
    void SetKinematic(bool isKinematic);
    bool IsRotationFrozen() const { return _isRotationFrozen; }
    void SetRotationFrozen(bool isFrozen);
    bool IsContinuous() const { return _isContinuous; }
    void SetContinuous(bool isContinuous);
    /// For projectiles: it pushes nobody, nobody else is told of it, and while it is told of a contact its object
    /// stands where that happened.
    bool IsReporting() const { return _isReporting; }
    void SetReporting(bool isReporting);
    bool IsInterpolated() const { return _isInterpolated; }
    void SetInterpolated(bool isInterpolated) { _isInterpolated = isInterpolated; }

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Type<RigidBody>& type);

private:
    PhysicsBody& Body() const;
    PhysicsBody& Followed() const;
    void SetUp(PhysicsBody& body) const;
    void Follow() const;
    void Show(const Vector3& position, const Quaternion& rotation) const;
    void ClaimColliders();

    float _mass = 1, _drag = 0, _angularDrag = 0.05f;
    bool _usesGravity = true, _isKinematic = false, _isRotationFrozen = false, _isContinuous = false,
         _isReporting = false, _isInterpolated = true;

    mutable std::shared_ptr<Physics> _physics;
    mutable std::unique_ptr<PhysicsBody> _body;  // made when it is first needed
    bool _isOn = false;

    // What the object showed when physics and object last agreed.
    mutable Vector3 _shownPosition{0};
    mutable Quaternion _shownRotation{1, 0, 0, 0};
    mutable std::uint32_t _seenVersion = 0;

    friend class Collider;
    friend class Physics;
};

}  // namespace Kite
