#pragma once

#include <memory>
#include <vector>

#include "core/Namespaces.h"
#include "flight/DebugFlightParameters.h"
#include "flight/FlightInput.h"
#include "flight/FlightParameters.h"
#include "flight/PhysicsModification.h"

namespace Corvane::Aldrix {
class Engine;
class PhysicalSettings;
}  // namespace Corvane::Aldrix

namespace Corvane::Falvora::Battle {
inline namespace SimplePhysics {

/// How the rest of the game places, tunes and looks at whatever flies an aircraft.
class IAircraftMovement {
public:
    virtual ~IAircraftMovement() = default;

    /// None until one has been set.
    virtual RigidBody* Rigidbody() const = 0;
    virtual Aldrix::FlightParameters& FlightParameters() const = 0;
    /// The unit's own record, which everybody reads.
    virtual void SetFlightParameters(std::shared_ptr<Aldrix::FlightParameters> parameters) = 0;
    virtual FlightInput& AircraftInput() = 0;
    virtual DebugFlightParameters& DebugParameters() = 0;
    virtual const Aldrix::Forces& Forces() const = 0;
    virtual const PhysicsModification& Modification() const = 0;

    /// After a teleport by other means than `SetForcedPosition`, so that the way isn't taken for speed.
    virtual void SetPreviousAirPosition(const Vector3& position) = 0;
    /// The body that it moves from now on.
    virtual void SetRigidbody(RigidBody& rigidbody) = 0;
    virtual void SetModification(const PhysicsModification& modification) = 0;

    /// Whether the engines run from the start on.
    virtual bool EnginesOn() const = 0;
    virtual void SetEnginesOn(bool enginesOn) = 0;
    virtual const std::vector<Ref<Engine>>& Engines() = 0;
    /// Along the nose, m/s. If the aircraft flies already, it has this speed at once.
    virtual float InitialVelocity() const = 0;
    virtual void SetInitialVelocity(float speed) = 0;
    /// Marks the centre of mass; may be none.
    virtual SceneObject* MassCenter() const = 0;
    virtual float GetMass() const = 0;

    virtual const std::shared_ptr<PhysicalSettings>& GetHullPhysicalParameters() const = 0;
    /// An initialised copy, for this aircraft alone.
    virtual void SetHullPhysicalParameters(std::shared_ptr<PhysicalSettings> settings) = 0;

    /// Puts it there with the nose along `alignment`, a vector of length 1, at this speed.
    virtual void SetForcedPosition(const Vector3& newPosition, const Vector3& alignment, float speed) = 0;
};

}  // namespace SimplePhysics
}  // namespace Corvane::Falvora::Battle
