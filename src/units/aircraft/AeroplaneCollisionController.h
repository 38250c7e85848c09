#pragma once

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "flight/ObjectTags.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Reports how hard an aircraft hits something. What that does to it is up to the listeners of its status.
class AeroplaneCollisionController : public UnitController {
public:
    using Base = UnitController;

    void OnContact(const Contact& contact) override {
        constexpr float Harm = 0.5f, AircraftHarm = 10000;
        float force = Length(contact.impulse) * Harm;
        if (contact.other.Object().Tag() == ObjectTags::AIRCRAFT) force *= AircraftHarm;
        Unit()->Data()->Status().TriggerOnCollision(force);
    }
};

}  // namespace Corvane::Falvora::Units
