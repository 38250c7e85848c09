#include "battle/path/PathFlightPoint.h"

#include "units/targets/Target.h"

namespace Corvane::Falvora::Battle {

void PathFlightPoint::Describe(Type<PathFlightPoint>& type) {
    using Self = PathFlightPoint;
    type.Fields<&Self::_stateCurrent, &Self::_statePast, &Self::_stateFuture, &Self::_target>();
}

void PathFlightPoint::OnCreate() {
    if (!_hasState) SetState(PathPointState::None);  // one that was authored hidden is created when it is first shown
}

void PathFlightPoint::SetState(PathPointState state) {
    using enum PathPointState;
    if (state < None || state > Future) throw ArgumentOutOfRangeError("state", EnumToText(state));
    _hasState = true;
    Object().SetActive(state != None);
    _statePast->SetActive(state == Passed);
    _stateCurrent->SetActive(state == Current);
    _stateFuture->SetActive(state == Future);
    if (state == Passed && _target && !_target.IsDestroyed()) _target->Object().DestroyComponent(*_target);
}

}  // namespace Corvane::Falvora::Battle
