#pragma once

#include "battle/BattleUnitsHolder.h"
#include "core/IPopups.h"
#include "data/rooms/RoomManager.h"
#include "units/IEntitiesCreator.h"

namespace Corvane::Falvora {

inline namespace Services {
class DynamicServer;
class TaurelService;
}  // namespace Services

inline namespace Battle {

class SpawnManager;

/// Drives one battle; each game mode derives its own. It tells the room that the scene stands, waits for the battle's
/// start, from which on it is `Initialized`, and leaves the room when a server fails.
///
///     Initialize -> OnSceneLoaded -> OnRoomReady -> OnBattleStart -> OnMasterClientChanged ...
///
/// Offline all of this happens within `Initialize`.
class BattleLifecycleManager : public Tracked, public Initializable {
public:
    /// Without popups or tutorial it goes on alone.
    void InitBattleManager(TaurelService& taurel, DynamicServer& dynamicServer, IPopups* popups,
                           ITutorialTriggers* tutorialService);
    void Initialize() override;

    /// Until the battle is over; before its start, too.
    bool Running() const { return !_roomManager.Finished(); }

    /// The tutorial keeps the map empty for a while, and then has it filled.
    virtual void SetSpawnsBlocked(bool blocked) { _spawnsBlocked = blocked; }
    void ForceUpdateEntities() { UpdateSceneEntities(); }

protected:
    BattleLifecycleManager(BattleSettings& battleSettings, BattleUnitsHolder& unitsHolder,
                           IEntitiesCreator& entityCreator, SpawnManager& spawnManager, RoomManager& roomManager,
                           PlayerProfile& playerProfile);

    /// Places the mode's motherships and air defence, or hands them to whoever is master now. It is called again and
    /// again: once units can be made, at every change of master, and online for every new unit.
    virtual void UpdateSceneEntities() {}
    virtual void OnSceneLoaded();
    virtual void OnRoomReady();
    virtual void OnBattleStart();
    virtual void OnMasterClientChanged(int id);

    PlayerProfile& _playerProfile;
    IEntitiesCreator& _entityCreator;
    SpawnManager& _spawnManager;
    RoomManager& _roomManager;
    BattleSettings& _battleSettings;
    BattleUnitsHolder& _unitsHolder;
    bool _spawnsBlocked = false;

private:
    void OnUnitCreated(Unit& unit);
    void OnUnitAdded(Unit& unit);
    void HandleVessikError(VessikError code, const std::string& message);
    void HandleTaurelConnectionFailed(const std::string& reason);
    void HandleForcedRoomQuit();
    void QuitWithMessage(const std::string& text);

    TaurelService* _taurel = nullptr;
    IPopups* _popups = nullptr;
    DynamicServer* _dynamicServer = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
