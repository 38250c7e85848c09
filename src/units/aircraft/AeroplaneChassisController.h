#pragma once

#include "presentation/dolls/AircraftDollDataHolder.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// The landing gear. The player's comes in as soon as he flies; in the hangar it is down, and blocked.
class AeroplaneChassisController : public UnitController {
public:
    using Base = UnitController;

    AircraftPartAnimationState GetGearState() const { return _state; }  // on: it is down
    void SetChassingState(AircraftPartAnimationState state) { _state = state; }
    void SetBlockGears(bool blockGears) { _blockGears = blockGears; }

    void OnFrame() override;

protected:
    void OnUnitInitialized(Units::Unit& unit) override;

private:
    void UpdateState();

    AircraftPartAnimationState _state = AircraftPartAnimationState::Default;
    Ref<AircraftDollDataHolder> _dollData;
    Ref<Animator> _animator;
    bool _blockGears = false;
};

}  // namespace Corvane::Falvora::Units
