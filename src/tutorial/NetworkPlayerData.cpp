#include "tutorial/NetworkPlayerData.h"

#include <algorithm>

namespace Corvane::Falvora::Tutorial {

NetworkPlayerData::NetworkPlayerData(PlayerProfile& playerProfile, IProfileManager& profileManager)
    : _playerProfile(playerProfile), _profileManager(profileManager) {
    _playerProfile.OnUpdated.Subscribe(this, &NetworkPlayerData::OnProfileUpdated);
}

void NetworkPlayerData::OnProfileUpdated() {
    _tutorialStep = std::max(_tutorialStep, _playerProfile.TutorialStep());
    _tutorialProgress = std::max(_tutorialProgress, _playerProfile.TutorialProgressMarker());
}

void NetworkPlayerData::SetTutorialCompleted(int sequenceId, int sequenceStep) {
    if (sequenceId > _tutorialStep) {
        _profileManager.SendTutorial(sequenceId);
        _tutorialStep = sequenceId;
    }
    if (sequenceStep > _tutorialProgress) {
        _profileManager.SendProgressMarker(sequenceStep);
        _tutorialProgress = sequenceStep;
    }
}

}  // namespace Corvane::Falvora::Tutorial
