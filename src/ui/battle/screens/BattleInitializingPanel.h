#pragma once

#include "battle/BattleLifecycleManager.h"
#include "battle/UnitsCreationListener.h"
#include "battle/spawning/PresetInstantiator.h"
#include "battle/spawning/SpawnManager.h"
#include "presentation/camera/ObserverManager.h"
#include "ui/menu/InitializingPanel.h"

namespace Corvane::Falvora::UI {

/// Covers the map until the battle's services are ready, then lets the player look on.
class BattleInitializingPanel : public InitializingPanel {
public:
    using Base = InitializingPanel;
    void Init(SpawnManager& spawnManager, UnitsCreationListener& unitsCreationListener,
              IEntitiesCreator& entitiesCreator, PresetInstantiator& presetInstantiator, RoomManager& roomManager,
              BattleLifecycleManager& battleLifecycle, ObserverManager& observer);

    void StartGame() override;

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    static constexpr float LONGEST_DARKNESS = 0.5f;  // seconds

    Routine UncoverIfItLasts();
    void Uncover();

    std::vector<Initializable*> _battleServices;  // each needs those before it
    RoomManager* _roomManager = nullptr;
    bool _isGameStarted = false, _isDark = true;
};

}  // namespace Corvane::Falvora::UI
