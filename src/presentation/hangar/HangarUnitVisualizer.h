#pragma once

#include "units/UnitController.h"

namespace Corvane::Falvora::Effects {

/// Lets an aircraft look parked: shadows under its wheels, no flames, wings spread, all weapons on show.
class HangarUnitVisualizer : public UnitController {
public:
    using Base = UnitController;
    using InitIsNotInjection = HangarUnitVisualizer;

    void Init(Units::Unit& unit);
    void OnStart() override { AnimateWeapons(); }

private:
    void AnimateWeapons();
};

}  // namespace Corvane::Falvora::Effects
