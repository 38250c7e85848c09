/*
 * Writes the round's clock and, in the last seconds, a separate countdown with an animation and a
 * sound. UpdateLabels may be called in each frame: both halves remember the second they showed
 * last and do nothing until it changes.
 */
#include "ui/battle/feeds/RoundInfoTimers.h"

#include "engine/anim/Animator.h"
#include "engine/base/Text.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

static constexpr int Minute = 60, Hour = 3600;
static const NameId Tick("Tick");

void RoundInfoTimers::Describe(Type<RoundInfoTimers>& type) {
    using Self = RoundInfoTimers;
    type.Fields<&Self::_timerGroup, &Self::_timerLabel, &Self::_finalTimerLabel, &Self::_finalTimerLabelSeconds,
                &Self::_animator, &Self::_tickSource>();
}

void RoundInfoTimers::UpdateLabels(int remainingSeconds, bool countdownActive) {
    UpdateRemainingSeconds(remainingSeconds);
    // Zero lies outside the range of the countdown, so passing it hides the countdown while the
    // clock runs on.
    UpdateFinalCountdown(countdownActive ? remainingSeconds : 0);
}

void RoundInfoTimers::UpdateRemainingSeconds(int seconds) {
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    _timerGroup->SetActive(seconds < Hour);
    // 125 seconds give "2:05" and 3599 give "59:59"; from 3600 on the text is empty and the group
    // hidden.
    _timerLabel->SetText(seconds < Hour ? FormatText("{0}:{1:d2}", seconds / Minute, seconds % Minute) : "");
}

void RoundInfoTimers::UpdateFinalCountdown(int seconds) {
    if (seconds > 0 && seconds <= FINAL_SECONDS) {
        ViewEstimate(seconds);
    } else {
        ForceCountdownDisabled();
    }
}

void RoundInfoTimers::ViewEstimate(int seconds) {
    // This keeps the tick to one for each new second, however many frames the second lasts.
    if (std::exchange(_calledSeconds, seconds) == seconds) return;
    _finalTimerLabel->SetTerm("EstimateEnd");
    _finalTimerLabelSeconds->SetText(std::to_string(seconds));
    _finalTimerLabel->Object().SetActive(true);
    _finalTimerLabelSeconds->Object().SetActive(true);
    _animator->SetTrigger(Tick);
    _tickSource->Play();
}

void RoundInfoTimers::ForceCountdownDisabled() {
    // 0 means already hidden. The initial -1 lets the first call through, so the labels are
    // switched off even if no countdown has run.
    if (std::exchange(_calledSeconds, 0) == 0) return;
    _finalTimerLabel->Object().SetActive(false);
    _finalTimerLabelSeconds->Object().SetActive(false);
}

}  // namespace Corvane::Falvora::UI
