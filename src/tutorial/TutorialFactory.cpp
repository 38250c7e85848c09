#include "tutorial/TutorialFactory.h"

#include "tutorial/lessons/LessonSteps.h"
#include "tutorial/steps/BattleSteps.h"
#include "tutorial/steps/FlowSteps.h"
#include "tutorial/steps/MenuSteps.h"
#include "tutorial/steps/MessageSteps.h"

namespace Corvane::Falvora::Tutorial {

TutorialFactory::TutorialFactory(TutorialDependencyResolver& dependencyResolver)
    : _dependencyResolver(dependencyResolver) {
    AddFlowSteps(_table);
    AddMessageSteps(_table);
    AddBattleSteps(_table);
    AddMenuSteps(_table);
    AddLessonSteps(_table);
}

std::shared_ptr<TutorialSequence> TutorialFactory::CreateTutorialSequence(const TutorialSequenceData& data,
                                                                          AnalyticsService& analyticsService) {
    return std::make_shared<TutorialSequence>(
        data, analyticsService, [this](const TutorialStepData& step) { return CreateTutorialStep(step); });
}

std::shared_ptr<ITutorialStep> TutorialFactory::CreateTutorialStep(const TutorialStepData& data) const {
    if (auto* row = _table.Find(data.StepType())) return (*row)(_dependencyResolver, StepParameters(data));
    Log::Error(FormatText("TutorialStep {0} is not supported! Fallback to empty step.", EnumToText(data.StepType())));
    return std::make_shared<EmptyTutorialStep>();
}

}  // namespace Corvane::Falvora::Tutorial
