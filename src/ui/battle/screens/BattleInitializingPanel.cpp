#include "ui/battle/screens/BattleInitializingPanel.h"

#include "ui/framework/UiConstants.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

void BattleInitializingPanel::Init(SpawnManager& spawnManager, UnitsCreationListener& unitsCreationListener,
                                   IEntitiesCreator& entitiesCreator, PresetInstantiator& presetInstantiator,
                                   RoomManager& roomManager, BattleLifecycleManager& battleLifecycle,
                                   ObserverManager& observer) {
    _roomManager = &roomManager;
    _battleServices = {&unitsCreationListener, &roomManager,     &spawnManager,      &observer,
                       &battleLifecycle,       &entitiesCreator, &presetInstantiator};
}

void BattleInitializingPanel::OnCreate() {
    Base::OnCreate();
    _screenFade->FadeInInstant();
}

void BattleInitializingPanel::OnStart() {
    for (Initializable* service : _battleServices) AddInitializer(*service, MainMenuLoadingState::BattleServices);
    StartRoutine(UncoverIfItLasts());
    Base::OnStart();
}

/// Who waits for other players, or for a server, should see why, and the way out.
Routine BattleInitializingPanel::UncoverIfItLasts() {
    co_await RealSeconds(LONGEST_DARKNESS);
    Uncover();
}

void BattleInitializingPanel::Uncover() {
    _isDark = false;
    _screenFade->FadeOut(UiConstants::FadeSpeed());
}

/// Who is sent back to the hub at once, since the server or his battle is gone, has to see it.
void BattleInitializingPanel::OnDestroy() {
    if (_isDark) Uncover();
}

/// The services of a battle that is over may never get ready.
void BattleInitializingPanel::OnFrame() {
    if (_roomManager->RoundResults()) StartGame();
}

void BattleInitializingPanel::StartGame() {
    if (std::exchange(_isGameStarted, true)) return;
    StopRoutines();
    _timeManager->StartTimer(TimerId::SceneInitialized);
    Uncover();
    _stateManager->ChangeState(UiPanel::Observer);
}

}  // namespace Corvane::Falvora::UI
