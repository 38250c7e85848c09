#include "units/aircraft/WeaponCompartments.h"

#include "core/extensions/SceneExtensions.h"
#include "engine/anim/Animator.h"
#include "presentation/dolls/DollDataHolder.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora::Units {

void WeaponCompartments::OnAttachedToUnit(Units::Unit& unit) {
    UnitController::OnAttachedToUnit(unit);
    _animator = unit.DataHolder().Animator();
}

void WeaponCompartments::OnStart() {
    isBattleScene = !GlobalExtensions::IsMenuScene();
}

void WeaponCompartments::OnLateFrame() {
    static const NameId WeaponState{"WeaponState"};
    if (!isBattleScene || !_animator) return;
    const Ref<TargetController>& targets = Unit()->Parts().TargetController;
    const bool isOpen = targets && targets->GetAnyLockingTarget();
    const auto state = isOpen ? AircraftPartAnimationState::On : AircraftPartAnimationState::Off;
    _animator->SetInteger(WeaponState, int(state));
}

}  // namespace Corvane::Falvora::Units
