#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::UI {

/// The round's clock, which calls out the last seconds.
class RoundInfoTimers : public Component {
public:
    static constexpr int FINAL_SECONDS = 10;

    static void Describe(Type<RoundInfoTimers>& type);

    void UpdateLabels(int remainingSeconds, bool countdownActive);
    /// An hour or more is as good as no limit, and shows nothing.
    void UpdateRemainingSeconds(int seconds);
    void UpdateFinalCountdown(int seconds);
    void ViewEstimate(int seconds);
    void ForceCountdownDisabled();

private:
    Ref<SceneObject> _timerGroup;
    Ref<Text> _timerLabel, _finalTimerLabel, _finalTimerLabelSeconds;
    Ref<Animator> _animator;
    Ref<AudioSource> _tickSource;
    int _shownSeconds = -1, _calledSeconds = -1;
};

}  // namespace Corvane::Falvora::UI
