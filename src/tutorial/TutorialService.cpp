#include "tutorial/TutorialService.h"

#include <algorithm>

#include "core/PromiseUtils.h"
#include "engine/base/Text.h"

namespace Corvane::Falvora::Tutorial {

TutorialService::TutorialService(TutorialConfig& config, ITutorialPlayerData& playerData, AnalyticsService& analytics,
                                 TutorialDependencyResolver& dependencyResolver)
    : _playerData(playerData),
      _analytics(analytics),
      _tutorialFactory(dependencyResolver),
      _sortedSequencesData(config.GetTutorialSequences()) {
    std::ranges::stable_sort(_sortedSequencesData, {}, [](const TutorialSequenceData* data) {
        return std::pair(data->SequenceId(), data->SequenceStep());
    });
}

/// The application starts anew: what a step has changed must not stay, and the progress isn't touched.
void TutorialService::Dispose() {
    EndCallbacks();
    if (_currentSequence) _currentSequence->Dispose();
}

// ---- progress ----

const TutorialSequenceData* TutorialService::GetNextSequence(int lastCompletedId, int lastCompletedStep) const {
    for (const TutorialSequenceData* data : _sortedSequencesData) {
        if (data->SequenceId() < lastCompletedId) continue;
        bool isNextChapter = data->SequenceId() - 1 == lastCompletedId;
        if (data->SequenceId() != lastCompletedId && !isNextChapter) return nullptr;
        if (isNextChapter || data->SequenceStep() - 1 == lastCompletedStep) return data;
    }
    return nullptr;
}

const TutorialSequenceData* TutorialService::FindSequence(int id, int step) const {
    auto found = std::ranges::find_if(_sortedSequencesData, [=](const TutorialSequenceData* data) {
        return data->SequenceId() == id && data->SequenceStep() == step;
    });
    return found == _sortedSequencesData.end() ? nullptr : *found;
}

bool TutorialService::IsTutorialCompleted() const {
    return !GetNextSequence(_playerData.LastCompletedTutorialId(), _playerData.LastCompletedTutorialStep());
}

void TutorialService::ValidateTutorialProgress() {
    int id = _playerData.LastCompletedTutorialId(), step = _playerData.LastCompletedTutorialStep();
    bool isNew = id == 0 && step == 0;
    if (!isNew && !FindSequence(id, step)) SkipAllTutorials();
}

void TutorialService::SendCurrentSequenceCompleted() {
    if (!_currentSequence) return;
    const TutorialSequenceData& data = _currentSequence->Data();
    _playerData.SetTutorialCompleted(data.SequenceId(), data.SequenceStep());
}

void TutorialService::SkipAllTutorials() {
    if (_currentSequence) _currentSequence->Break();
    if (_sortedSequencesData.empty()) return;
    const TutorialSequenceData& last = *_sortedSequencesData.back();
    _playerData.SetTutorialCompleted(last.SequenceId(), last.SequenceStep());
}

// ---- sequences ----

bool TutorialService::HandleTutorialTrigger(TutorialTriggerType triggerType, const std::string& triggerParameter) {
    TutorialTrigger trigger(triggerType, triggerParameter);
    OnTriggerReceived(trigger);
    if (!_playerData.IsInitialized()) return false;
    const bool isCutOff = _currentSequence && triggerType == TutorialTriggerType::StartMenuOverride;
    if (isCutOff) EndCurrentSequence();  // its panels went with a battle, and it has yet to be completed
    if (_currentSequence) {
        if (_currentSequence->InterruptedByTrigger(trigger)) _currentSequence->Break();
        return false;
    }
    auto* next = GetNextSequence(_playerData.LastCompletedTutorialId(), _playerData.LastCompletedTutorialStep());
    if (!next || !trigger.IsValidFor(next->StartTriggerType(), next->StartTriggerParameter())) return false;
    LaunchTutorialSequence(*next);
    return true;
}

void TutorialService::LaunchTutorialSequence(const TutorialSequenceData& data) {
    RunSequence(data, &TutorialService::OnTutorialSequenceCompleted);
}

void TutorialService::LaunchTutorialSequence_TEST(int id, int step) {
    auto* data = FindSequence(id, step);
    if (!data) return Log::Error("Cant find sequence " + std::to_string(id) + "!");
    if (_currentSequence) _currentSequence->Break();
    RunSequence(*data, &TutorialService::EndCurrentSequence);
}

void TutorialService::RunSequence(const TutorialSequenceData& data, void (TutorialService::*onCompleted)()) {
    _currentSequence = _tutorialFactory.CreateTutorialSequence(data, _analytics);
    Promise result = _currentSequence->ExecuteSequence();
    result.Then(this, [this, onCompleted] { (this->*onCompleted)(); });
    result.Catch(this, [this](const Failure& failure) { HandleTutorialError(failure); });
}

void TutorialService::OnTutorialSequenceCompleted() {
    const TutorialSequenceData& data = _currentSequence->Data();
    SendCurrentSequenceCompleted();
    EndCurrentSequence();

    auto* next = GetNextSequence(data.SequenceId(), data.SequenceStep());
    if (!next) {
        _analytics.TutorialOver();
    } else if (next->SequenceId() == data.SequenceId()) {
        LaunchTutorialSequence(*next);
    }
}

void TutorialService::HandleTutorialError(const Failure& failure) {
    SendCurrentSequenceCompleted();
    if (failure.message != TutorialSequence::TUTORIAL_INTERRUPTED_MESSAGE) {
        Log::Error(FormatText("Tutorial error: {0}:{1}\n{2}", failure.kind, failure.message,
                              _currentSequence->Whereabouts() + "\n" + failure.trace));
    }
    EndCurrentSequence();
}

/// A sequence may end within a call of one of its steps, which needs its memory until that returns.
void TutorialService::EndCurrentSequence() {
    _currentSequence->Dispose();
    PromiseUtils::WaitRealTime(0).Then(this, [ended = std::move(_currentSequence)] {});
}

}  // namespace Corvane::Falvora::Tutorial
