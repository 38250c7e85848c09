/*
 * Shifts the elements a little each frame and wraps them at the end. BeginMove runs at constant
 * speed, StopOnElement fixes the distance left, and Slow covers it along the curve.
 */
#include "ui/menu/rewards/RectMoveController.h"

#include "engine/scene/Time.h"

namespace Corvane::Falvora::UI {

void RectMoveController::Describe(Type<RectMoveController>& type) {
    using Self = RectMoveController;
    type.Fields<&Self::_moveSpeed, &Self::_slowTime, &Self::_curve, &Self::_audio, &Self::_moveSound>();
}

void RectMoveController::UpdateMovables() {
    _isInitialized = false;
    _state = RectMoveState::Idle;
}

void RectMoveController::Measure() {
    _movables.clear();
    for (RectMovable* movable : Object().GetAllBelow<RectMovable>()) _movables.push_back(movable);
    if (_movables.empty()) return;
    float startPosX = _movables.front()->X();
    _elementSizeX = _movables.front()->GetRect().Width();
    if (_movables.size() > 1) _elementDelta = _movables[1]->X() - startPosX - _elementSizeX;
    _endPosX = _movables.back()->X();
    _middlePosX = (startPosX + _endPosX) / 2;
    _isInitialized = true;
}

void RectMoveController::BeginMove() {
    // Measured only after UpdateMovables: once the strip has wrapped, the first child need not be
    // the leftmost.
    if (!_isInitialized) Measure();
    _state = RectMoveState::Moving;
}

void RectMoveController::StopOnElement(int index) {
    // The element goes to the end, wraps, and runs on until its centre is in the middle. With
    // width 90, gap 10 and places 0 to 400, index 1 needs 300 + 200 + 45 + 10 = 555; 100 + 555 -
    // 500 = 155, so its centre is at 200.
    float toEnd = _endPosX - _movables.at(std::size_t(index))->X();
    _targetDistance = toEnd + _middlePosX + _elementSizeX / 2 + _elementDelta;
    _curSlowtime = _slowedDistance = 0;
    _state = RectMoveState::Slowing;
}

void RectMoveController::OnFrame() {
    if (_state == RectMoveState::Moving) Advance(_moveSpeed * Time::Delta());
    if (_state == RectMoveState::Slowing) Slow();
}

void RectMoveController::Slow() {
    const float done = std::exchange(_curSlowtime, _curSlowtime + Time::Delta()) / _slowTime;
    const float distance = _targetDistance * _curve.At(done);
    Advance(distance - std::exchange(_slowedDistance, distance));
    if (done < 1) return;
    // Idle is set first, so a listener can start the strip again.
    _state = RectMoveState::Idle;
    OnRotationFinished();
}

/// What leaves at the end comes in at the start. It ticks when an element passes the middle.
void RectMoveController::Advance(float distance) {
    constexpr float TickVolume = 1.5f;
    float period = float(_movables.size()) * (_elementSizeX + _elementDelta);
    bool ticks = false;
    for (auto& movable : _movables) {
        float x = movable->X() + distance;
        // Compared before wrapping, or a jump back would hide the crossing.
        ticks |= movable->X() < _middlePosX && x >= _middlePosX;
        while (x >= _endPosX && period > 0) x -= period;
        movable->MoveToX(x);
    }
    if (ticks && _audio) _audio->PlayOnce(_moveSound, TickVolume);
}

}  // namespace Corvane::Falvora::UI
