#pragma once

#include <vector>

#include "battle/BattleUnitsHolder.h"
#include "core/ITutorialTriggers.h"
#include "core/InstanceOfWorld.h"

namespace Corvane::Falvora::Tutorial {

/// Tells the tutorial's steps where things are on its map, and reports once that the player is near the supplies.
class TutorialHelper : public Component {
public:
    static constexpr float NEAR_AMMO_TRIGGER_DISTANCE = 1250;  // m

    static void Describe(Type<TutorialHelper>& type);
    void Init(ITutorialTriggers& tutorialService, BattleUnitsHolder& battleUnitsHolder);

    // Of the one that was enabled last. All throw InvalidOperationError if the map has none.
    static SceneObject& SpawnPoint() { return *Current()._spawnPoint; }
    static SceneObject* AmmoRefillPoint() { return Current()._ammoRefillPoint.Get(); }
    static const std::vector<Ref<SceneObject>>& AirDefenceSpawnPoints() { return Current()._airDefenceSpawnPoints; }
    /// The route's arrows, with the borders that keep the player near them. Showing them lets the supplies be reported
    /// anew: who has raced through the lessons may have come near them while nobody listened.
    static void SetArrowsContainerActive(bool value);

    void OnEnable() override;
    void OnFrame() override;

private:
    static TutorialHelper& Current();

    inline static InstanceOfWorld<TutorialHelper> _instance;

    Ref<SceneObject> _spawnPoint, _arrowsContainer, _ammoRefillPoint;
    std::vector<Ref<SceneObject>> _airDefenceSpawnPoints;

    ITutorialTriggers* _tutorialService = nullptr;
    BattleUnitsHolder* _battleUnitsHolder = nullptr;
    bool _checkForTrigger = false;
};

}  // namespace Corvane::Falvora::Tutorial
