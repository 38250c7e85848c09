#pragma once

#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Throws an aircraft back from land, sea and buildings, and reports how hard it hits something. What that does to it
/// is up to the listeners of its status.
class AeroplaneCollisionController : public UnitController {
public:
    using Base = UnitController;

    void OnContact(const Contact& contact) override;

private:
    /// Says with what further impulse.
    float Rebound(const Contact& contact);
};

}  // namespace Corvane::Falvora::Units
