#pragma once

#include "core/ITutorialProgress.h"
#include "tutorial/ITutorialPlayerData.h"
#include "tutorial/TutorialFactory.h"

namespace Corvane::Falvora::Tutorial {

/// Leads a new player through the game by the script. All parts of the game report notable moments here, which begin
/// sequences, end them early, or are what a step waits for. One sequence runs at a time.
class TutorialService : public Tracked, public ITutorialTriggers, public ITutorialProgress {
public:
    TutorialService(TutorialConfig& config, ITutorialPlayerData& playerData, AnalyticsService& analytics,
                    TutorialDependencyResolver& dependencyResolver);
    void Dispose();

    /// For every moment, before anything follows from it.
    Event<const TutorialTrigger&> OnTriggerReceived;
    bool HandleTutorialTrigger(TutorialTriggerType triggerType, const std::string& triggerParameter) override;

    void ValidateTutorialProgress() override;
    bool IsTutorialCompleted() const override;
    /// Counts the running sequence as completed already.
    void SendCurrentSequenceCompleted();
    void SkipAllTutorials();

    /// For developers: runs this sequence now. The progress stays as it is, unless the sequence fails.
    void LaunchTutorialSequence_TEST(int id, int step);

private:
    /// None if the tutorial is over.
    const TutorialSequenceData* GetNextSequence(int lastCompletedId, int lastCompletedStep) const;
    const TutorialSequenceData* FindSequence(int id, int step) const;

    void LaunchTutorialSequence(const TutorialSequenceData& data);
    /// Runs it; calls back unless it fails.
    void RunSequence(const TutorialSequenceData& data, void (TutorialService::*onCompleted)());
    void OnTutorialSequenceCompleted();
    void HandleTutorialError(const Failure& failure);
    void EndCurrentSequence();

    ITutorialPlayerData& _playerData;
    AnalyticsService& _analytics;
    TutorialFactory _tutorialFactory;
    std::vector<const TutorialSequenceData*> _sortedSequencesData;  // by id, then by step
    std::shared_ptr<TutorialSequence> _currentSequence;
};

}  // namespace Corvane::Falvora::Tutorial
