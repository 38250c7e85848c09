#pragma once

#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Throws an aircraft back from land, sea, ships and buildings, and reports how hard it hits something. What that does
/// to it is up to the listeners of its status.
class AeroplaneCollisionController : public UnitController {
public:
    using Base = UnitController;

    void OnContact(const Contact& contact) override;
    void OnFrame() override;

private:
    /// Says with what further impulse.
    float Rebound(const Contact& contact);
    bool IsNearAnything() const;

    Vector3 _wayIn{0};      // along its nose when it hit something; zero once it flies freely again
    Vector3 _lastPlace{0};  // where it was ...
    float _lastTime = 0;    // ... when that was last looked at
};

}  // namespace Corvane::Falvora::Units
