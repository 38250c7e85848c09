#include "tutorial/steps/FlowSteps.h"

#include <utility>

#include "core/PromiseUtils.h"
#include "engine/scene/World.h"
#include "tutorial/TutorialService.h"

namespace Corvane::Falvora::Tutorial {

void AddFlowSteps(TutorialStepTable& table) {
    using Type = TutorialStepType;
    using Keys = TutorialFactory;
    table.Add<EmptyTutorialStep>(Type::Empty);
    table.Add<SetTimescaleTutorialStep>(Type::SetTimeScale, [](auto& step, const StepParameters& with) {
        step.Setup(with.Float(Keys::TUTORIAL_TIMESCALE_KEY));
    });
    table.Add<WaitTimeTutorialStep>(Type::WaitTime, [](auto& step, const StepParameters& with) {
        step.Setup(with.Float(Keys::TUTORIAL_WAIT_TIME_KEY));
    });
    table.Add<WaitTriggerStep>(Type::WaitTrigger, [](auto& step, const StepParameters& with) {
        step.Setup(with.Enum<TutorialTriggerType>(Keys::TUTORIAL_WAIT_TRIGGER_KEY),
                   with.OptionalText(Keys::TUTORIAL_WAIT_TRIGGER_PARAMETER_KEY));
    });
    table.Add<SendSequenceCompletedStep>(Type::SendSequenceCompleted);
    table.Add<SendAnalyticsLoadingStep>(Type::SendAnalyticsLoadingStep, [](auto& step, const StepParameters& with) {
        step.Setup(with.Text(Keys::TUTORIAL_ANALYTICS_LOADING_STEP));
    });
}

void SetTimescaleTutorialStep::Act() {
    Time::SetScale(_timescale);
}

void SetTimescaleTutorialStep::Dispose() {
    Time::SetScale(1);
}

Promise WaitTimeTutorialStep::ExecuteStep() {
    return PromiseUtils::WaitRealTimeWhenTimescaleNotZero(_waitTime);
}

void WaitTriggerStep::Setup(TutorialTriggerType trigger, std::string parameter) {
    _targetTrigger = trigger;
    _targetParameter = std::move(parameter);
}

Promise WaitTriggerStep::ExecuteStep() {
    if (_waitTriggerPromise) {
        Log::Error("Already waiting for trigger...");
        return *_waitTriggerPromise;
    }
    _tutorialService.OnTriggerReceived.Subscribe(this, &WaitTriggerStep::OnTrigger);
    return _waitTriggerPromise.emplace();
}

void WaitTriggerStep::OnTrigger(const TutorialTrigger& trigger) {
    if (!_waitTriggerPromise || !trigger.IsValidFor(_targetTrigger, _targetParameter)) return;
    _tutorialService.OnTriggerReceived.Unsubscribe(this, &WaitTriggerStep::OnTrigger);
    std::exchange(_waitTriggerPromise, std::nullopt)->Resolve();
}

void WaitTriggerStep::Dispose() {
    if (!_waitTriggerPromise) return;
    _tutorialService.OnTriggerReceived.Unsubscribe(this, &WaitTriggerStep::OnTrigger);
    std::exchange(_waitTriggerPromise, std::nullopt)
        ->Reject({"Exception", "Stopped waiting for trigger, dispose called.", ""});
}

void SendSequenceCompletedStep::Act() {
    _tutorialService.SendCurrentSequenceCompleted();
}

Promise SendAnalyticsLoadingStep::ExecuteStep() {
    if (_stepToSend.empty()) return Promise::Rejected({"Exception", "Null or empty step name!", ""});
    _analyticsService.LoadingStep(_stepToSend);
    return Promise::Resolved();
}

}  // namespace Corvane::Falvora::Tutorial
