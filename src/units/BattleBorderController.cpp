/*
 * Checks about once a second whether the unit is outside the circle around the map's centre.
 * Outside, each check counts the timer down by one, and once it has run out each check costs
 * health. One check inside resets everything.
 */
#include "units/BattleBorderController.h"

namespace Corvane::Falvora::Units {

void BattleBorderController::Init(MapCenter* mapCenter, VoiceController* voiceController) {
    _mapCenter = mapCenter;
    _voiceController = voiceController;
}

void BattleBorderController::OnFrame() {
    if (Time::Now() <= _currentTime + REFRESH_INTERVAL) return;
    CheckBorder();
    _currentTime = Time::Now();
}

void BattleBorderController::CheckBorder() {
    if (!_mapCenter) return;
    Vector3 way = Object().Position() - _mapCenter->Center();
    // Height doesn't count: the border is an upright cylinder.
    way.y = 0;
    if (Length(way) > _mapCenter->Radius()) {
        GoToHome();
        IsOutOfBorder = true;
    } else {
        IsOutOfBorder = false;
        _timerTime = TIMER_TIME;
        // The next time out brings the voice and the full countdown again.
        _timerStarted = false;
    }
}

void BattleBorderController::GoToHome() {
    if (!_timerStarted) {
        _timerStarted = true;
        _timerTime = TIMER_TIME;
        if (_voiceController) _voiceController->PlayVoice(VoiceId::GetBack, true);
    }
    // The test comes before the decrement: the first check outside takes the timer from 15 to 14,
    // the fifteenth to 0, and the sixteenth is the first to do damage. From then on each takes a
    // tenth of the maximum health.
    if (_timerTime <= 0) DoDamageSelf();
    --_timerTime;
}

void BattleBorderController::DoDamageSelf() {
    constexpr float ShareOfHealth = 0.1f;
    Unit()->HitItself(HitData::BORDER, ShareOfHealth * Unit()->Data()->Status().MaxHealth());
}

}  // namespace Corvane::Falvora::Units
