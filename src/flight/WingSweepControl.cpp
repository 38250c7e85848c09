/*
 * Feeds an animator the sweep of the wings on every frame, either a fixed hangar position or one
 * that follows the airspeed with a lag.
 */
#include "flight/WingSweepControl.h"

#include "engine/scene/Time.h"
#include "flight/AirMathf.h"
#include "flight/PhysicalAircraft.h"

namespace Corvane::Aldrix {

void WingSweepControl::Describe(Type<WingSweepControl>& type) {
    type.Fields<&WingSweepControl::_animator, &WingSweepControl::_maxSweepPosition, &WingSweepControl::_maxSweepSpeed,
                &WingSweepControl::_minSweepPosition, &WingSweepControl::_hangarSweepPosition,
                &WingSweepControl::_minSweepSpeed, &WingSweepControl::_test, &WingSweepControl::_testSweep>();
}

void WingSweepControl::OnCreate() {
    _aircraft = Get<PhysicalAircraft>();
    if (_animator) _animator->SetFloat(WingState, 0.0001f);
    _currentPosition = _minSweepPosition;
}

void WingSweepControl::OnFrame() {
    if (_hangarPositionEnabled) {
        // Goes into the smoothed value itself, so the wings move on from here once the hangar
        // position is released.
        _currentPosition = _hangarSweepPosition;
    } else if (_aircraft) {
        UpdateSweepPositionFromSpeed();
    }
    if (_animator) _animator->SetFloat(WingState, _currentPosition);
}

void WingSweepControl::UpdateSweepPositionFromSpeed() {
    // With the defaults 180 m/s is halfway from 140 to 220, so the target is halfway from 0.01 to
    // 1, at 0.505. Needs _aircraft, which OnFrame has checked.
    const float target = AirMathf::LerpProportion(_aircraft->FlightParameters().SpeedModulo, _minSweepSpeed,
                                                  _maxSweepSpeed, _minSweepPosition, _maxSweepPosition);
    // _refPositionVelocity has to last between calls: the smoothing keeps its rate of change
    // there.
    _currentPosition = SmoothDamp(_currentPosition, target, _refPositionVelocity, 1, Time::Delta());
}

}  // namespace Corvane::Aldrix
