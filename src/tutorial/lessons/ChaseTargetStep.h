#pragma once

#include "data/rooms/RoomManager.h"
#include "services/analytics/AnalyticsService.h"
#include "tutorial/lessons/Lesson.h"
#include "tutorial/lessons/TutorialEnemyController.h"
#include "units/IEntitiesCreator.h"

namespace Corvane::Falvora::Tutorial {

/// An enemy hits the player from behind and races past. On him the player learns the guided missile, the afterburner,
/// the brake and the cannon. Whenever the enemy dies, the lesson goes on with its closing words.
class ChaseTargetStep : public Lesson {
public:
    static constexpr int HIT_PLAYER_COUNT = 5;
    static constexpr float DAMAGE_PERCENT = 0.1f;  // of the health that is left
    static constexpr float HIT_PLAYER_INTERVAL = 0.2f;
    static constexpr float ENEMY_FAR_DISTANCE = 400;
    static constexpr float ENEMY_CLOSE_DISTANCE = 100;

    ChaseTargetStep(ICoroutineRunner& coroutineRunner, UiStateManager& stateManager, IEntitiesCreator& entitiesCreator,
                    BattleUnitsHolder& unitsHolder, TablesManager& tablesManager, AnalyticsService& analyticsService,
                    RoomManager& roomManager)
        : Lesson(coroutineRunner, stateManager, unitsHolder),
          _entitiesCreator(entitiesCreator),
          _tablesManager(tablesManager),
          _analyticsService(analyticsService),
          _roomManager(roomManager) {}

private:
    using State = TutorialEnemyController::State;

    Routine Teach() override;
    Routine Chase();
    Routine Ambush();
    Routine ExplainGuidance();
    Routine TeachMissile();
    Routine TeachAfterburner();
    Routine TeachBrake();
    Routine FinishWithCannon();
    Routine FollowEnemy();

    void NameEnemy();
    void CreateEnemy();
    void SetEnemyStartingState();
    void WarpEnemyToFinalPosition();
    void HitPlayer();
    void SelectGuidedMissile();
    float EnemyDistance() const { return Distance(Player().Object().Position(), _enemy->Object().Position()); }

    IEntitiesCreator& _entitiesCreator;
    TablesManager& _tablesManager;
    AnalyticsService& _analyticsService;
    RoomManager& _roomManager;
    Ref<Unit> _enemy;
    Ref<TutorialEnemyController> _enemyController;
};

}  // namespace Corvane::Falvora::Tutorial
