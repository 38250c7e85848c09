#pragma once

#include "services/analytics/AnalyticsService.h"
#include "tutorial/TutorialDependencyResolver.h"
#include "tutorial/TutorialSequence.h"

namespace Corvane::Falvora::Tutorial {

/// Makes what the script says: sequences, and each of their steps when its turn has come.
class TutorialFactory {
public:
    static constexpr const char* TUTORIAL_TIMESCALE_KEY = "timescale";
    static constexpr const char* TUTORIAL_WAIT_TIME_KEY = "wait_time";
    static constexpr const char* TUTORIAL_WAIT_TRIGGER_KEY = "trigger_name";
    static constexpr const char* TUTORIAL_WAIT_TRIGGER_PARAMETER_KEY = "trigger_parameter";
    static constexpr const char* TUTORIAL_ANALYTICS_LOADING_STEP = "analytics_loading_step";

    explicit TutorialFactory(TutorialDependencyResolver& dependencyResolver)
        : _dependencyResolver(dependencyResolver) {}

    std::shared_ptr<TutorialSequence> CreateTutorialSequence(const TutorialSequenceData& data,
                                                             AnalyticsService& analyticsService);
    /// Throws if a parameter or a service is missing or doesn't fit. A step of an unknown type does nothing.
    std::shared_ptr<ITutorialStep> CreateTutorialStep(const TutorialStepData& data) const;

private:
    TutorialDependencyResolver& _dependencyResolver;
};

}  // namespace Corvane::Falvora::Tutorial
