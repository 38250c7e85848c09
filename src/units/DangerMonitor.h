#pragma once

#include "battle/TargetsManager.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Weighs friends against enemies around its unit, once a second, for the computer pilots.
class DangerMonitor : public UnitController {
public:
    using Base = UnitController;

    void Init(TargetsManager& targetsManager) { _targetsManager = &targetsManager; }

    /// How much of what is within 2000 m of the place is on the unit's side, 0 to 1. Far units weigh more.
    static float AlliedShare(const TargetsManager& targets, const Vector3& place, const Units::Unit& unit);

    void OnFrame() override;

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    static constexpr float SEARCH_SQR_DISTANCE = 4000000;  // of 2000 m
    static constexpr float UPDATE_DELAY = 1;

    void UpdateDanger();

    float _delayTimer = 0;
    TargetsManager* _targetsManager = nullptr;
};

}  // namespace Corvane::Falvora::Units
