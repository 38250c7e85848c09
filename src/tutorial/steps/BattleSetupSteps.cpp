/*
 * Carries out the steps that start the offline battle, choose the player's place and aircraft, and
 * control the bots and air defence. Most act at once through a manager; only the skipped start
 * screen takes time, and returns a promise for it. Overrides of spawn point, aircraft and bot
 * difficulty are taken back in Dispose, whereas a block on spawns holds until the step that lifts
 * it.
 */
#include "tutorial/steps/BattleSetupSteps.h"

#include <limits>

#include "core/PromiseUtils.h"
#include "data/StaticGameData.h"
#include "engine/base/Random.h"
#include "tutorial/TutorialUtils.h"
#include "tutorial/battle/TutorialAircraft.h"
#include "tutorial/map/TutorialHelper.h"
#include "tutorial/steps/BattleUiSteps.h"
#include "ui/battle/screens/ObserverPanel.h"

namespace Corvane::Falvora::Tutorial {

void LaunchOfflineBattleStep::Act() {
    constexpr int PlayerTeam = 0;
    constexpr int OneDay = 86400;  // seconds
    const Map map(std::numeric_limits<int>::max(), _mapName, _mapName);
    _battleSettings.LogFirstBattle = true;
    // A day is long enough not to run out during the lessons; SetRemainingBattleTimeStep later
    // sets the real end.
    _roomManager.StartOffline(VessikRoomType::BeginnerTdm, map, PlayerTeam, OneDay);
}

void SetRemainingBattleTimeStep::Act() {
    _roomManager.SetRemainingTime(_timeInSeconds);
}

void SetupTutorialArrowsStep::Act() {
    TutorialHelper::SetArrowsContainerActive(_isActive);
}

// ---- the player ----

void OverrideSpawnPointStep::Act() {
    if (_shouldOverride) {
        _spawnManager->OverridePlayerSpawnPoint(TutorialHelper::SpawnPoint());
    } else {
        _spawnManager->RemovePlayerSpawnPointOverride();
    }
}

void OverrideSpawnPointStep::Dispose() {
    // Only the step that set the override takes it back; one that was set up to remove it has
    // nothing to undo.
    if (_shouldOverride && _spawnManager) _spawnManager->RemovePlayerSpawnPointOverride();
}

void OverridePlayerAircraftStep::Act() {
    GenerateAircraft();
    _spawnManager->OverridePlayerAircraft(_aircraft);
}

void OverridePlayerAircraftStep::Dispose() {
    if (_spawnManager) _spawnManager->RemovePlayerAircraftOverride();
}

void OverridePlayerAircraftStep::GenerateAircraft() {
    _aircraft = TutorialUtils::GetPlayerAircraft(_tablesManager);
}

void OverridePlayerAircraftStep::SetRandomTutorialSkin() {
    TutorialUtils::PaintAircraft(*_aircraft, Random::Shared().Element(_tutorialSkins), _tablesManager);
}

SkipStartBattleStep::SkipStartBattleStep(UiStateManager& uiStateManager, SpawnManager& spawnManager,
                                         RoomManager& roomManager, PlayerProfile& playerProfile)
    : _battleUiStateManager(BattleScreens(uiStateManager)),
      _spawnManager(&spawnManager),
      _roomManager(roomManager),
      _playerProfile(playerProfile) {}

Promise SkipStartBattleStep::ExecuteStep() {
    constexpr float LookAroundSeconds = 2;
    // Asked for before the wait, since the menu could otherwise open during those two seconds.
    _battleUiStateManager.GetPanel<ObserverPanel>(UiPanel::Observer)->SkipNextRespawnMenu();
    return PromiseUtils::WaitTime(LookAroundSeconds).Then(this, [this] { SpawnPlayer(); });
}

void SkipStartBattleStep::SpawnPlayer() {
    constexpr int AnyAircraft = -1;
    const int id = _playerProfile.Id();
    // Tested again here because two seconds have passed since the step began.
    if (_spawnManager)
        _spawnManager->Spawn(AnyAircraft, UnitControlType::AircraftUser, id, _roomManager.GetPlayerTeam(id));
}

void SkipStartBattleStep::Dispose() {
    // Cuts off the pending wait, so that a sequence stopped within the two seconds does not spawn
    // the player afterwards.
    EndCallbacks();
    TutorialUtils::HideTutorialMessage();
}

// ---- the others ----

static void SetSpawnsBlocked(bool isBlocked, BattleLifecycleManager& battle, BotManager& bots) {
    battle.SetSpawnsBlocked(isBlocked);
    // Follows the new flag, so that the battle's entities are updated under it and not under the
    // old one.
    battle.ForceUpdateEntities();
    bots.SetSpawnsBlocked(isBlocked);
}

void BlockAllSpawnsStep::Act() {
    SetSpawnsBlocked(true, _battleLifecycleManager, _botManager);
}

void SpawnBotsAndAirDefenceStep::Act() {
    SetSpawnsBlocked(false, _battleLifecycleManager, _botManager);
    // Comes after the block is lifted, for the bots are to appear now and not at their next
    // regular spawn.
    _botManager.ForceBotSpawns();
}

void SetupBotsDifficultiesStep::Act() {
    const int playerTeam = _roomManager.GetPlayer()->Team();
    for (auto& profile : _roomManager.AllProfiles()) {
        if (!profile->IsBot()) continue;
        const bool isFriend = profile->Team() == playerTeam;
        // With the player in team 0, bots of team 0 get 1.5 and all others 0.5. Only profiles
        // present at this moment are covered; a bot that joins later gets no override from here.
        _botManager->SetBotDifficultyOverride(profile->Id(), isFriend ? FRIENDLY_BOT_DIFFICULTY : ENEMY_BOT_DIFFICULTY);
    }
}

void SetupBotsDifficultiesStep::Dispose() {
    if (_botManager) _botManager->ClearBotDifficultyOverrides();
}

}  // namespace Corvane::Falvora::Tutorial
