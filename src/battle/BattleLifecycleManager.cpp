#include "battle/BattleLifecycleManager.h"

#include "core/ITutorialTriggers.h"
#include "core/UiPanel.h"
#include "data/DisplayTexts.h"
#include "data/DynamicServer.h"
#include "engine/keeping/Localization.h"
#include "net/TaurelService.h"

namespace Corvane::Falvora::Battle {

BattleLifecycleManager::BattleLifecycleManager(BattleSettings& battleSettings, BattleUnitsHolder& unitsHolder,
                                               IEntitiesCreator& entityCreator, SpawnManager& spawnManager,
                                               RoomManager& roomManager, PlayerProfile& playerProfile)
    : _playerProfile(playerProfile),
      _entityCreator(entityCreator),
      _spawnManager(spawnManager),
      _roomManager(roomManager),
      _battleSettings(battleSettings),
      _unitsHolder(unitsHolder) {}

void BattleLifecycleManager::InitBattleManager(TaurelService& taurel, DynamicServer& dynamicServer, IPopups* popups,
                                               ITutorialTriggers* tutorialService) {
    _taurel = &taurel;
    _dynamicServer = &dynamicServer;
    _popups = popups;
    _tutorialService = tutorialService;
    _dynamicServer->OnError.Subscribe(this, &BattleLifecycleManager::HandleVessikError);
    _dynamicServer->OnRoomQuit.Subscribe(this, &BattleLifecycleManager::HandleForcedRoomQuit);
    _taurel->OnFailed.Subscribe(this, &BattleLifecycleManager::HandleTaurelConnectionFailed);
}

// ---- the start ----

void BattleLifecycleManager::Initialize() {
    OnSceneLoaded();
    if (_entityCreator.Initialized()) {
        UpdateSceneEntities();
    } else {
        _entityCreator.OnInitialized.Subscribe(this, &BattleLifecycleManager::UpdateSceneEntities);
    }
    if (_battleSettings.Online) _entityCreator.OnUnitCreated.Subscribe(this, &BattleLifecycleManager::OnUnitCreated);
}

void BattleLifecycleManager::OnSceneLoaded() {
    _roomManager.OnRoomReady.Subscribe(this, &BattleLifecycleManager::OnRoomReady);
    _roomManager.OnSceneReady();
}

void BattleLifecycleManager::OnRoomReady() {
    _roomManager.OnRoomReady.Unsubscribe(this, &BattleLifecycleManager::OnRoomReady);
    if (_roomManager.Started()) {
        OnBattleStart();
    } else {
        _roomManager.OnBattleStart.Subscribe(this, &BattleLifecycleManager::OnBattleStart);
    }
}

void BattleLifecycleManager::OnBattleStart() {
    _initialized = true;
    _roomManager.OnBattleStart.Unsubscribe(this, &BattleLifecycleManager::OnBattleStart);
    _roomManager.OnMasterClientUpdated.Subscribe(this, &BattleLifecycleManager::OnMasterClientChanged);
    if (_battleSettings.Online && _roomManager.MasterClient() > 0) OnMasterClientChanged(_roomManager.MasterClient());
    OnInitialized();
    _unitsHolder.OnUnitAdded.Subscribe(this, &BattleLifecycleManager::OnUnitAdded);
}

void BattleLifecycleManager::OnMasterClientChanged(int) {
    if (_entityCreator.Initialized()) UpdateSceneEntities();
}

/// The master may have changed while its model was loading.
void BattleLifecycleManager::OnUnitCreated(Unit&) {
    if (_entityCreator.Initialized()) UpdateSceneEntities();
}

void BattleLifecycleManager::OnUnitAdded(Unit& unit) {
    if (!unit.Data()->Status().isLocalPlayer) return;
    _unitsHolder.OnUnitAdded.Unsubscribe(this, &BattleLifecycleManager::OnUnitAdded);
    if (_tutorialService) _tutorialService->HandleTutorialTrigger(TutorialTriggerType::PlayerSpawn, "");
}

// ---- failures ----

void BattleLifecycleManager::HandleVessikError(VessikError code, const std::string&) {
    // The server keeps no place for a player whose connection is gone.
    const bool isGone = code == VessikError::ConnectionError || (LosesAnswers(code) && _battleSettings.Online);
    if (isGone && Running()) _roomManager.QuitRoom();  // else he reads his result
}

void BattleLifecycleManager::HandleTaurelConnectionFailed(const std::string&) {
    if (Running() && !_dynamicServer->IsLostToo()) QuitWithMessage(Translate("Errors/BattleNetworkFailed"));
}

void BattleLifecycleManager::HandleForcedRoomQuit() {
    if (!_dynamicServer->IsLostToo())
        QuitWithMessage(Translate("Errors/BattleNetworkFailed") + " " + Utility::InPlayersLanguage("Forced quit."));
}

void BattleLifecycleManager::QuitWithMessage(const std::string& text) {
    if (!_roomManager.IsInRoom()) return;  // he knows it already, and is on his way out
    if (_popups) _popups->Show(UiPanel::PopupMessage, Translate("Errors/Error"), text);
    _roomManager.QuitRoom();
}

}  // namespace Corvane::Falvora::Battle
