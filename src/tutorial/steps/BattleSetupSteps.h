#pragma once

#include <array>
#include <memory>
#include <string>

#include "battle/BattleLifecycleManager.h"
#include "battle/bots/BotManager.h"
#include "battle/spawning/SpawnManager.h"
#include "data/rooms/RoomManager.h"
#include "tutorial/ITutorialStep.h"
#include "ui/framework/UiStateManager.h"

/// Steps that start the first battle and say who comes into it, where and with what.
namespace Corvane::Falvora::Tutorial {

/// Done before the map has loaded. The battle lasts until the script says how much time is left.
class LaunchOfflineBattleStep : public InstantStep<> {
public:
    LaunchOfflineBattleStep(RoomManager& roomManager, BattleSettings& battleSettings)
        : _roomManager(roomManager), _battleSettings(battleSettings) {}
    void Setup(std::string mapName) { _mapName = std::move(mapName); }
    void Act() override;

private:
    RoomManager& _roomManager;
    BattleSettings& _battleSettings;
    std::string _mapName;
};

/// The player appears where the lessons begin, or no longer.
class OverrideSpawnPointStep : public InstantStep<> {
public:
    explicit OverrideSpawnPointStep(SpawnManager& spawnManager) : _spawnManager(&spawnManager) {}
    void Setup(bool shouldOverride) { _shouldOverride = shouldOverride; }
    void Act() override;
    void Dispose() override;

private:
    Ref<SpawnManager> _spawnManager;
    bool _shouldOverride = false;
};

/// He flies the tutorial's aircraft, whichever he chooses.
class OverridePlayerAircraftStep : public InstantStep<> {
public:
    OverridePlayerAircraftStep(TablesManager& tablesManager, SpawnManager& spawnManager)
        : _tablesManager(tablesManager), _spawnManager(&spawnManager) {}
    void Act() override;
    void Dispose() override;

    void GenerateAircraft();
    const std::shared_ptr<Aircraft>& GeneratedAircraft() const { return _aircraft; }
    /// Once there is an aircraft.
    void SetRandomTutorialSkin();

private:
    static constexpr std::array _tutorialSkins = {18, 61, 62, 63, 64, 65, 66, 67, 68, 69, 70, 72, 73, 74};

    TablesManager& _tablesManager;
    Ref<SpawnManager> _spawnManager;
    std::shared_ptr<Aircraft> _aircraft;
};

/// Brings him into the battle without the choice of an aircraft. It must follow `BattleStarted` at once.
class SkipStartBattleStep : public Tracked, public ITutorialStep {
public:
    SkipStartBattleStep(UiStateManager& uiStateManager, SpawnManager& spawnManager, RoomManager& roomManager,
                        PlayerProfile& playerProfile);
    Promise ExecuteStep() override;
    void Dispose() override;

private:
    void SpawnPlayer();

    UiStateManager& _battleUiStateManager;
    Ref<SpawnManager> _spawnManager;
    RoomManager& _roomManager;
    PlayerProfile& _playerProfile;
};

class SetupTutorialArrowsStep : public InstantStep<> {
public:
    void Setup(bool isActive) { _isActive = isActive; }
    void Act() override;

private:
    bool _isActive = false;
};

/// Keeps computer pilots, ships and air defence off the map, beyond the end of the sequence, too.
class BlockAllSpawnsStep : public InstantStep<> {
public:
    BlockAllSpawnsStep(BotManager& botManager, BattleLifecycleManager& battleLifecycleManager)
        : _botManager(botManager), _battleLifecycleManager(battleLifecycleManager) {}
    void Act() override;

private:
    BotManager& _botManager;
    BattleLifecycleManager& _battleLifecycleManager;
};

/// Lets them all in.
class SpawnBotsAndAirDefenceStep : public InstantStep<> {
public:
    SpawnBotsAndAirDefenceStep(BotManager& botManager, BattleLifecycleManager& battleLifecycleManager)
        : _botManager(botManager), _battleLifecycleManager(battleLifecycleManager) {}
    void Act() override;

private:
    BotManager& _botManager;
    BattleLifecycleManager& _battleLifecycleManager;
};

/// Good wingmen and poor enemies, until the sequence ends.
class SetupBotsDifficultiesStep : public InstantStep<> {
public:
    static constexpr float FRIENDLY_BOT_DIFFICULTY = 1.5f;
    static constexpr float ENEMY_BOT_DIFFICULTY = 0.5f;

    SetupBotsDifficultiesStep(BotManager& botManager, RoomManager& roomManager)
        : _botManager(&botManager), _roomManager(roomManager) {}
    void Act() override;
    void Dispose() override;

private:
    Ref<BotManager> _botManager;
    RoomManager& _roomManager;
};

class SetRemainingBattleTimeStep : public InstantStep<> {
public:
    explicit SetRemainingBattleTimeStep(RoomManager& roomManager) : _roomManager(roomManager) {}
    void Setup(int timeInSeconds) { _timeInSeconds = timeInSeconds; }
    void Act() override;

private:
    RoomManager& _roomManager;
    int _timeInSeconds = 0;
};

}  // namespace Corvane::Falvora::Tutorial
