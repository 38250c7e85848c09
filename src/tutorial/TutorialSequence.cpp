#include "tutorial/TutorialSequence.h"

#include <utility>

#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"

namespace Corvane::Falvora::Tutorial {

Promise TutorialSequence::ExecuteSequence() {
    Promise result;
    _promise = result;
    Promise::Steps steps;
    for (const TutorialStepData* data : _sequenceData.Steps()) {
        steps.push_back([this, data] { return ExecuteStep(*data); });
    }
    Promise allSteps = Promise::Sequence(std::move(steps));
    allSteps.Then(this, [result] { result.Resolve(); }).Catch(this, [result](const Failure& failure) {
        result.Reject({failure.kind, failure.message, failure.trace});
    });
    return result;
}

/// What follows hangs on `this`: once the sequence is interrupted, the step's result leads nowhere.
Promise TutorialSequence::ExecuteStep(const TutorialStepData& data) {
    ++_begunSteps;
    auto step = _steps.emplace_back(_stepCreator(data));
    return step->ExecuteStep().Then(this, [this, &data] {
        if (!data.AnalyticsStep().empty()) _analyticsService.TutorialPass(data.AnalyticsStep());
    });
}

void TutorialSequence::Break() {
    EndCallbacks();
    if (auto promise = std::exchange(_promise, std::nullopt))
        promise->Reject({"Exception", TUTORIAL_INTERRUPTED_MESSAGE, ""});
}

bool TutorialSequence::InterruptedByTrigger(const TutorialTrigger& trigger) const {
    return trigger.IsValidFor(_sequenceData.BreakTriggerType(), _sequenceData.BreakTriggerParameter());
}

std::string TutorialSequence::Whereabouts() const {
    std::string sequence = FormatText("in sequence \"{0}\" ({1}, {2})", _sequenceData.SequenceName(),
                                      _sequenceData.SequenceId(), _sequenceData.SequenceStep());
    if (_begunSteps == 0) return sequence;
    TutorialStepType type = _sequenceData.Steps()[_begunSteps - 1]->StepType();
    return FormatText("{0}, step {1} ({2})", sequence, _begunSteps, EnumToText(type));
}

void TutorialSequence::Dispose() {
    EndCallbacks();
    for (auto& step : _steps) step->Dispose();
}

}  // namespace Corvane::Falvora::Tutorial
