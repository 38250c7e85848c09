#pragma once

#include <functional>
#include <optional>

#include "services/analytics/AnalyticsService.h"
#include "tutorial/ITutorialStep.h"
#include "tutorial/TutorialData.h"
#include "tutorial/TutorialTrigger.h"

namespace Corvane::Falvora::Tutorial {

/// One run through a sequence of the script. A step is made when the one before it is done, so that a sequence may go
/// on from one scene into the next.
class TutorialSequence : public Tracked {
public:
    using StepCreator = std::function<std::shared_ptr<ITutorialStep>(const TutorialStepData&)>;

    static constexpr const char* TUTORIAL_INTERRUPTED_MESSAGE = "Tutorial sequence interrupted!";

    TutorialSequence(const TutorialSequenceData& sequenceData, AnalyticsService& analyticsService,
                     StepCreator stepCreator)
        : _sequenceData(sequenceData), _analyticsService(analyticsService), _stepCreator(std::move(stepCreator)) {}

    const TutorialSequenceData& Data() const { return _sequenceData; }

    /// Runs as far as it comes without waiting. The result is rejected when a step fails or can't be made.
    Promise ExecuteSequence();
    /// No further step begins, and the result is rejected with the message above.
    void Break();
    bool InterruptedByTrigger(const TutorialTrigger& trigger) const;
    /// For the author of the script: which sequence this is, and which of its steps was begun last.
    std::string Whereabouts() const;
    /// Disposes all steps that were made. If it still runs, it stops without a result.
    void Dispose();

private:
    Promise ExecuteStep(const TutorialStepData& data);

    const TutorialSequenceData& _sequenceData;
    AnalyticsService& _analyticsService;
    StepCreator _stepCreator;
    std::vector<std::shared_ptr<ITutorialStep>> _steps;
    std::size_t _begunSteps = 0;
    std::optional<Promise> _promise;  // none before the run and after an interruption
};

}  // namespace Corvane::Falvora::Tutorial
