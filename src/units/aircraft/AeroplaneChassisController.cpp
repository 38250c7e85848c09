#include "units/aircraft/AeroplaneChassisController.h"

#include "engine/anim/Animator.h"
#include "engine/sound/AudioSource.h"

namespace Corvane::Falvora::Units {

static const NameId ChassisState{"ChassisState"};

void AeroplaneChassisController::OnUnitInitialized(Units::Unit& unit) {
    _dollData = unit.AircraftDataHolder();
    _animator = _dollData->Animator();
    UpdateState();
}

void AeroplaneChassisController::OnFrame() {
    if (!Unit()->Data()->Status().isLocalPlayer || _blockGears || !_dollData) return;
    if (_state != AircraftPartAnimationState::Off) {
        _state = AircraftPartAnimationState::Off;
        if (AudioSource* sound = _dollData->ChassisAudioSource()) sound->Play();
    }
    UpdateState();
}

void AeroplaneChassisController::UpdateState() {
    if (!_animator || _animator->GetInteger(ChassisState) == int(_state)) return;
    _animator->SetInteger(ChassisState, int(_state));
}

}  // namespace Corvane::Falvora::Units
