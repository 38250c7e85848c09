#include "tutorial/TutorialFactory.h"

#include "core/extensions/StringExtensions.h"
#include "tutorial/TutorialService.h"
#include "tutorial/steps/FlowSteps.h"

namespace Corvane::Falvora::Tutorial {

static float ReadFloatParameter(const TutorialStepData& data, const char* key) {
    std::string text = data.GetParameter(key, true);
    auto value = ParseNumber<float>(text);
    if (!value) throw ArgumentError("Parameter " + std::string(key) + " should be a number, not \"" + text + "\"");
    return *value;
}

std::shared_ptr<TutorialSequence> TutorialFactory::CreateTutorialSequence(const TutorialSequenceData& data,
                                                                          AnalyticsService& analyticsService) {
    return std::make_shared<TutorialSequence>(
        data, analyticsService, [this](const TutorialStepData& step) { return CreateTutorialStep(step); });
}

std::shared_ptr<ITutorialStep> TutorialFactory::CreateTutorialStep(const TutorialStepData& data) const {
    switch (data.StepType()) {
        case TutorialStepType::Empty:
            return _dependencyResolver.CreateStep<EmptyTutorialStep>();
        case TutorialStepType::SetTimeScale: {
            auto step = _dependencyResolver.CreateStep<SetTimescaleTutorialStep>();
            step->Setup(ReadFloatParameter(data, TUTORIAL_TIMESCALE_KEY));
            return step;
        }
        case TutorialStepType::WaitTime: {
            auto step = _dependencyResolver.CreateStep<WaitTimeTutorialStep>();
            step->Setup(ReadFloatParameter(data, TUTORIAL_WAIT_TIME_KEY));
            return step;
        }
        case TutorialStepType::WaitTrigger: {
            auto step = _dependencyResolver.CreateStep<WaitTriggerStep>();
            std::string trigger = data.GetParameter(TUTORIAL_WAIT_TRIGGER_KEY, true);
            step->Setup(StringExtensions::AsEnum<TutorialTriggerType>(trigger),
                        data.GetParameter(TUTORIAL_WAIT_TRIGGER_PARAMETER_KEY, false));
            return step;
        }
        case TutorialStepType::SendSequenceCompleted:
            return _dependencyResolver.CreateStep<SendSequenceCompletedStep>();
        case TutorialStepType::SendAnalyticsLoadingStep: {
            auto step = _dependencyResolver.CreateStep<SendAnalyticsLoadingStep>();
            step->Setup(data.GetParameter(TUTORIAL_ANALYTICS_LOADING_STEP, true));
            return step;
        }
        default:
            Log::Error(
                FormatText("TutorialStep {0} is not supported! Fallback to empty step.", EnumToText(data.StepType())));
            return std::make_shared<EmptyTutorialStep>();
    }
}

}  // namespace Corvane::Falvora::Tutorial
