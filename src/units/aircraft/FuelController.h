#pragma once

#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// The player's afterburner burns fuel, which comes back while it is out.
class FuelController : public UnitController {
public:
    using Base = UnitController;

    void SpendFuel(float power) { Refuel(-power); }
    void Refuel(float power);
    void Refuel();  // to the brim

    void OnFrame() override;
};

}  // namespace Corvane::Falvora::Units
