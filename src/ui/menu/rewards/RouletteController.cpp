/*
 * Steps a light from slot to slot in a routine, for a set time and then on to the winning slot.
 * The winner is named while the routine runs, and the end is told after it has shone.
 */
#include "ui/menu/rewards/RouletteController.h"

#include "engine/base/Log.h"
#include "engine/scene/Time.h"

namespace Corvane::Falvora::UI {

void RouletteController::Describe(Type<RouletteController>& type) {
    using Self = RouletteController;
    type.Fields<&Self::_rouletteItems, &Self::_blinkTime, &Self::_spinningTime, &Self::_slowDownTime, &Self::_audio,
                &Self::_stepSound, &Self::_winSound>();
}

void RouletteController::ClearItems() {
    for (auto& item : _rouletteItems) item->Clear();
}

void RouletteController::StartRoulette(int index, Callback<> onSpinStart, Callback<> onSpinEnd) {
    if (_rouletteSpinner.IsRunning()) return;
    ClearItems();
    // Forgets the last winner, so SetupWinningItem counts only if it is called after this.
    _winItemIndex = None;
    _currentIndex = index;
    onSpinStart();
    _rouletteSpinner = StartRoutine(Spin(std::move(onSpinEnd)));
}

void RouletteController::Abort() {
    _rouletteSpinner.Stop();
    ClearItems();
}

Routine RouletteController::Spin(Callback<> onSpinEnd) {
    constexpr float Slowing = 1.1f, ShiningSeconds = 3;
    const double stopTime = Time::Now() + _spinningTime;
    float step = _blinkTime;
    Current().Select();
    while (Time::Now() < stopTime) {
        co_await Seconds(step);
        // From a step of 0.1 the next ones last 0.11, 0.121 and so on.
        if (stopTime - Time::Now() < _slowDownTime) step *= Slowing;
        Advance();
    }
    if (_winItemIndex == None) {
        Log::Error("No item number received!");
        ClearItems();
        onSpinEnd();
        co_return;
    }
    // Keeps the last pace. The winner must be an active slot, because Advance skips the others and
    // the loop would not end.
    while (_currentIndex != _winItemIndex) {
        co_await Seconds(step);
        Advance();
    }
    Current().Winning();
    _audio->PlayOnce(_winSound);
    co_await Seconds(ShiningSeconds);
    onSpinEnd();
}

/// Slots without a prize are hidden, and left out.
void RouletteController::Advance() {
    Current().Deselect();
    // At most one full round, so it ends even if no slot is active.
    for (std::size_t tried = 0; tried < _rouletteItems.size(); ++tried) {
        _currentIndex = (_currentIndex + 1) % int(_rouletteItems.size());
        if (Current().Object().IsActiveSelf()) break;
    }
    Current().Select();
    _audio->PlayOnce(_stepSound);
}

}  // namespace Corvane::Falvora::UI
