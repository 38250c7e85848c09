#pragma once

#include <optional>

#include "services/analytics/AnalyticsService.h"
#include "tutorial/ITutorialStep.h"
#include "tutorial/TutorialTrigger.h"

/// Steps that pace a sequence and tell how far it is.
namespace Corvane::Falvora::Tutorial {

class TutorialService;
class TutorialStepTable;

void AddFlowSteps(TutorialStepTable& table);

class EmptyTutorialStep : public InstantStep<> {
    void Act() override {}
};

/// Until the sequence ends.
class SetTimescaleTutorialStep : public InstantStep<> {
public:
    void Setup(float timescale) { _timescale = timescale; }
    void Act() override;
    void Dispose() override;

private:
    float _timescale = 1;
};

/// Real seconds, but none while the game stands still.
class WaitTimeTutorialStep : public ITutorialStep {
public:
    void Setup(float waitTime) { _waitTime = waitTime; }
    Promise ExecuteStep() override;

private:
    float _waitTime = 0;
};

/// Done when the trigger comes. An empty parameter accepts any.
class WaitTriggerStep : public Tracked, public ITutorialStep {
public:
    explicit WaitTriggerStep(TutorialService& tutorialService) : _tutorialService(tutorialService) {}
    void Setup(TutorialTriggerType trigger, std::string parameter);
    Promise ExecuteStep() override;
    void Dispose() override;

private:
    void OnTrigger(const TutorialTrigger& trigger);

    TutorialService& _tutorialService;
    TutorialTriggerType _targetTrigger = TutorialTriggerType::StartGameOverride;
    std::string _targetParameter;
    std::optional<Promise> _waitTriggerPromise;  // while it waits
};

/// Saves the progress before the sequence is over.
class SendSequenceCompletedStep : public InstantStep<> {
public:
    explicit SendSequenceCompletedStep(TutorialService& tutorialService) : _tutorialService(tutorialService) {}
    void Act() override;

private:
    TutorialService& _tutorialService;
};

/// For a player's first start, which goes on into the tutorial.
class SendAnalyticsLoadingStep : public ITutorialStep {
public:
    explicit SendAnalyticsLoadingStep(AnalyticsService& analyticsService) : _analyticsService(analyticsService) {}
    void Setup(std::string stepName) { _stepToSend = std::move(stepName); }
    Promise ExecuteStep() override;

private:
    AnalyticsService& _analyticsService;
    std::string _stepToSend;
};

}  // namespace Corvane::Falvora::Tutorial
