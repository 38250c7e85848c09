#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

class btCompoundShape;
class btRigidBody;

namespace Kite {

class Collider;
class Physics;

/// Lets its object move by forces: it has mass and is pushed by what it meets. All colliders below it are its form, as
/// far as no other body stands between. What is written can be read back at once; forces act in the next step. Values
/// that are not finite are refused with an error in the log.
///
/// Object and body are always in the same place: writing the one moves the other at once. Between two steps the
/// object is shown on its way from the one to the other.
class RigidBody : public Component {
public:
    RigidBody();
    ~RigidBody() override;

    // ---- motion ----
    Vector3 Position() const { return CurrentPose().position; }
    Quaternion Rotation() const { return CurrentPose().rotation; }
    /// Puts it there at once, without a way in between.
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);

    /// Flies on as fast as the body on which it has ridden, from where it is shown beside that.
    void SetOffFrom(const RigidBody& carrier);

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
    /// Doesn't pass through thin things between two steps, however fast it is.
    void SetContinuous(bool isContinuous) { _isContinuous = isContinuous; }
    /// For projectiles: it passes through everything and pushes nobody, nobody else is told of it, and while it is told
    /// of a contact its object stands where that happened.
    bool IsReporting() const { return _isReporting; }
    void SetReporting(bool isReporting);
    void SetInterpolated(bool isInterpolated) { _isInterpolated = isInterpolated; }

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Type<RigidBody>& type);

private:
    // its place in the physics
    void Leave();
    void Rebuild();
    void TakeMassFromColliders();
    void MovePart(Collider& collider);
    void Place();
    void MoveTriggers();
    Vector3 CenterInWorld(const Pose& pose) const { return pose.position + pose.rotation * _centerOfMass; }

    // its object
    Pose CurrentPose() const;
    void Follow();
    void Show(const Pose& pose);
    void ShowBetweenSteps(float t);
    void ClaimColliders();

    // a step
    void BeginStep(float seconds);
    void Advance(const Vector3& way);
    void EndStep();
    void StopAt(const Vector3& surface, const Vector3& normal);
    Vector3 TurnedBy(const Vector3& torque) const;

    float _mass = 1, _drag = 0, _angularDrag = 0.05f;
    bool _usesGravity = true, _isKinematic = false, _isRotationFrozen = false, _isContinuous = false,
         _isReporting = false, _isInterpolated = true;
    Vector3 _centerOfMass{0}, _inertia{1};
    Quaternion _inertiaRotation{1, 0, 0, 0};
    bool _hasOwnCenter = false, _hasOwnInertia = false;

    std::shared_ptr<Physics> _physics;  // while it takes part
    bool _isOn = false;
    std::uint32_t _id = 0;
    std::unique_ptr<btCompoundShape> _shape;
    std::unique_ptr<btRigidBody> _body;
    std::vector<Collider*> _colliders;  // all that belong to it
    std::vector<Collider*> _solids;     // those that make up its form, in the order of its parts

    Pose _pose, _poseBefore;  // after the last step and before it
    Pose _shown;              // what the object showed when they last agreed
    std::uint32_t _seenVersion = 0;

    Vector3 _force{0}, _torque{0};
    Vector3 _velocityBefore{0}, _turningBefore{0};  // as the last step began, with its forces
    Vector3 _centerBefore{0};
    float _safeDepth = 0;  // it may dive so deep into something and is still pushed out where it came in
    float _share = 1;      // of the next step's way, until it hits something
    Vector3 _hitNormal{0};

    friend class Collider;
    friend class Physics;
    friend struct PhysicsInternals;
};

}  // namespace Kite
