#pragma once

#include "data/GameServerInterfaces.h"
#include "data/profile/PlayerProfile.h"
#include "tutorial/ITutorialPlayerData.h"

namespace Corvane::Falvora::Tutorial {

/// Keeps the progress on the game server. Its two numbers rise independently, and never fall.
class NetworkPlayerData : public Tracked, public ITutorialPlayerData {
public:
    NetworkPlayerData(PlayerProfile& playerProfile, IProfileManager& profileManager);

    bool IsInitialized() const override { return _playerProfile.Initialized(); }
    int LastCompletedTutorialId() const override { return _tutorialStep; }
    int LastCompletedTutorialStep() const override { return _tutorialProgress; }
    void SetTutorialCompleted(int sequenceId, int sequenceStep) override;

private:
    void OnProfileUpdated();

    PlayerProfile& _playerProfile;
    IProfileManager& _profileManager;
    int _tutorialStep = 0;
    int _tutorialProgress = 0;
};

}  // namespace Corvane::Falvora::Tutorial
