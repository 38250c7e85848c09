#pragma once

#include "units/UnitController.h"

namespace Corvane::Falvora::Units {

/// Opens an aircraft's weapon bays while a weapon is locking on to something. In the hangar it leaves them alone.
class WeaponCompartments : public UnitController {
public:
    using Base = UnitController;

    void OnAttachedToUnit(Units::Unit& unit) override;
    void OnStart() override;
    void OnLateFrame() override;

private:
    Ref<Animator> _animator;
    bool isBattleScene = false;
};

}  // namespace Corvane::Falvora::Units
