#include "tutorial/lessons/ChaseTargetStep.h"

#include "engine/physics/RigidBody.h"
#include "flight/PhysicalAircraft.h"
#include "presentation/camera/PlayerCamera.h"
#include "tutorial/battle/TutorialAircraft.h"
#include "ui/battle/awareness/TargetsPanel.h"
#include "ui/battle/awareness/UiTarget.h"
#include "ui/battle/controls/PushButton.h"
#include "units/ai/AircraftAiController.h"
#include "units/inventory/UnitInventory.h"

namespace Corvane::Falvora::Tutorial {

static constexpr float Patience = 10;  // seconds for what should happen by itself

Routine ChaseTargetStep::Teach() {
    constexpr float StartSpeed = 138, ClosingTimeScale = 0.33f;
    Hide(&Hud().GetPanel(UiPanel::Crosshair).Object(), _afterLesson);
    BodyOf(Player()).SetVelocity(Normalize(BodyOf(Player()).Velocity()) * StartSpeed);
    NameEnemy();
    CreateEnemy();
    co_await RunWhile(Chase(), [this] { return IsAlive(_enemy); });
    co_await AwaitFrame();

    _afterExercise.Run();
    if (_enemyController) _enemyController->UpdateState(State::Idle);
    for (UiPanel panel : {UiPanel::Targets, UiPanel::Status, UiPanel::Throlette, UiPanel::Crosshair})
        ForcePanel(panel, true);
    Say("Battle_Tutorial/CloseTargetForGun");
    Time::SetScale(ClosingTimeScale);
    co_await UnpausedSeconds(5);
}

Routine ChaseTargetStep::Chase() {
    co_await Await([this] { return bool(_enemy->Parts().AircraftAiController); });
    SetEnemyStartingState();
    SetAutoshooting(false);
    Hide(Find(UiPanel::Status, "Trigger"), _afterLesson);
    co_await Ambush();
    Start(FollowEnemy());
    co_await ExplainGuidance();
    co_await TeachMissile();
    co_await TeachAfterburner();
    co_await TeachBrake();
    co_await FinishWithCannon();
}

// ---- the enemy ----

/// He fights under the number of his team's guns on the ground, which have no pilot.
void ChaseTargetStep::NameEnemy() {
    for (const auto& user : _roomManager.RoomData()->Users) {
        if (user->Id != ENEMY_OWNER_ID) continue;
        _afterLesson.Add([user, name = user->Name] { user->Name = name; });
        user->Name = "Magpie";
    }
}

void ChaseTargetStep::CreateEnemy() {
    constexpr float Above = 20, Behind = 25;
    const SceneObject& player = Player().Object();
    _enemy = &_entitiesCreator.CreateUnit(
        ENEMY_OWNER_ID, TutorialUtils::GetEnemyAircraft(_tablesManager), UnitControlType::AircraftBot,
        player.Position() + Axis::Up * Above - player.Forward() * Behind, player.Rotation());
    _enemy->Data()->Status().TeamId = EnemyTeam();
    _afterLesson.Add(_enemy.Get(), [](Unit& enemy) {
        if (IsAlive(&enemy)) enemy.Object().Destroy();
    });
}

void ChaseTargetStep::SetEnemyStartingState() {
    constexpr float PilotsGoal = 2500, Heading = 1000;  // m ahead of the player
    const Vector3 position = Player().Object().Position(), forward = Player().Object().Forward();
    _enemy->Parts().AircraftAiController->BlockAllAndSetTarget(position + forward * PilotsGoal, 1);
    _enemy->IsImmortal = true;
    BodyOf(*_enemy).SetVelocity(BodyOf(Player()).Velocity() * 2.0f);
    _enemyController = &_enemy->Object().Add<TutorialEnemyController>();
    _enemyController->Setup(BodyOf(Player()), BodyOf(*_enemy),
                            position + forward * Heading - _enemy->Object().Position());
}

Routine ChaseTargetStep::Ambush() {
    constexpr float SlowMotion = 0.15f;
    for (int i = 0; i < HIT_PLAYER_COUNT; ++i) {
        HitPlayer();
        co_await Seconds(HIT_PLAYER_INTERVAL);
    }
    co_await AwaitFrame();
    Time::SetScale(SlowMotion);
    _enemyController->UpdateState(State::RushForward);
    co_await Await([this] { return EnemyDistance() > ENEMY_CLOSE_DISTANCE; }, Patience);
    Time::SetScale(1);
    co_await Await([this] { return EnemyDistance() > ENEMY_FAR_DISTANCE; }, Patience);
    WarpEnemyToFinalPosition();
}

void ChaseTargetStep::HitPlayer() {
    const auto& cannon = _enemy->Data()->Status().PrimaryWeapon();
    Player().IsImmortal = false;
    Player().EventsManager().Hit(
        std::make_shared<HitData>(HitData{.AttackerId = _enemy->UserId(),
                                          .TargetId = Player().UserId(),
                                          .WeaponKey = cannon ? cannon->Key() : HitData::COLLISION_DAMAGE_ID,
                                          .Damage = Player().Data()->Status().CurrentHealth() * DAMAGE_PERCENT,
                                          .Timestamp = Time::Now()}));
    Player().IsImmortal = true;
}

void ChaseTargetStep::WarpEnemyToFinalPosition() {
    const SceneObject& player = Player().Object();
    const Vector3 place = player.Position() + player.Forward() * ENEMY_FAR_DISTANCE;
    BodyOf(*_enemy).SetVelocity(BodyOf(Player()).Velocity() / 3.0f);
    _enemy->Object().SetPose(place, player.Rotation());
    FlightModelOf(*_enemy).SetPreviousAirPosition(place);
    _enemy->Suicide(0.5f);
    _enemy->IsImmortal = true;  // a novice's missile hits so hard that nobody would be left to chase
    _enemyController->UpdateState(State::WaitForMissile);
}

/// The player can't steer, and yet his cannon must come to point at the enemy.
Routine ChaseTargetStep::FollowEnemy() {
    while (IsAlive(_enemy)) {
        PlayerCamera::Instance->SetAutoaimOverride(
            Normalize(_enemy->Object().Position() - Player().Object().Position()));
        co_await NextFrame();
    }
    PlayerCamera::Instance->RemoveAutoaimOverride();
}

// ---- the missile ----

Routine ChaseTargetStep::ExplainGuidance() {
    Time::SetScale(FrozenTimeScale);
    Say("Battle_Tutorial/SeeEnemy");
    co_await UnpausedSeconds(3);

    _analyticsService.TutorialPass("ShowGuidance");
    ForcePanel(UiPanel::Targets, true);
    Say("Battle_Tutorial/UseRocketForFar");
    co_await AwaitFrame();

    const Ref<UiTarget> frame = Hud().GetPanel<TargetsPanel>(UiPanel::Targets)->GetTarget(*_enemy);
    ShowOverlay(false);
    if (frame) frame->SetElementStates(UiTarget::HealthDisabled | UiTarget::PredictionDisabled);
    if (frame) frame->ForceSetState(TargetState::Far);
    co_await UnpausedSeconds(3);

    if (frame) frame->ForceSetState(TargetState::Locking);
    Say("Battle_Tutorial/WaitForGuidance");
    co_await UnpausedSeconds(2);
    if (frame) frame->ForceSetState(TargetState::Locked);
}

Routine ChaseTargetStep::TeachMissile() {
    Say("Battle_Tutorial/LaunchRocketNow");
    ShowWeapons();
    ForcePanel(UiPanel::CCTVCamera, true);
    SelectGuidedMissile();
    WatchLaunches(_enemy.Get());
    co_await AwaitFireButton();

    _analyticsService.TutorialPass("MissileFired");
    Lock(FindButton(UiPanel::Status, "FireButton"), _afterSequence);
    co_await HoldTrigger(1);
    co_await Await([this] { return AreProjectilesGone(); }, Patience);
    Say(SUCCESS_MESSAGE);
    co_await UnpausedSeconds(2);
    _afterExercise.Run();
    ForcePanel(UiPanel::CCTVCamera, false);
}

/// The player may have chosen another weapon by its key. For this once the missile has a camera.
void ChaseTargetStep::SelectGuidedMissile() {
    const StatusData& status = Player().Data()->Status();
    const auto missile = std::ranges::find(status.Weapons, ProjectileBehaviourType::Missile, &Weapon::Behaviour);
    if (missile == status.Weapons.end()) return;
    if (*missile != status.SecondaryWeapon()) Player().Parts().Inventory->SelectSecondaryWeapon(*missile);
    (*missile)->OverrideEnableCCTV = true;
    _afterExercise.Add([weapon = *missile] { weapon->OverrideEnableCCTV = false; });
}

// ---- throttle and cannon ----

Routine ChaseTargetStep::TeachAfterburner() {
    Time::SetScale(FrozenTimeScale);
    Say("Battle_Tutorial/EnableForsage");
    co_await UnpausedSeconds(0.5f);
    ForcePanel(UiPanel::Throlette, true);
    co_await AwaitFrame();  // the panel makes its buttons when it starts

    Lock(FindButton(UiPanel::Throlette, "ArrowDown"), _afterLesson);
    co_await AwaitPress(FindButton(UiPanel::Throlette, "ArrowUp"), Find(UiPanel::Throlette, "HighlightUp"),
                        BattleAxisController::BUTTON_FORSAGE);
    _enemyController->UpdateState(State::WaitToBeChased);
    _analyticsService.TutorialPass("ForsageEnabled");
    co_await Await([this] { return EnemyDistance() < ENEMY_CLOSE_DISTANCE; }, Patience);
}

Routine ChaseTargetStep::TeachBrake() {
    constexpr float SpeedLeft = 0.75f;
    _enemyController->UpdateState(State::WaitToBeKilled);
    Say("Battle_Tutorial/DragSpeed");
    Lock(FindButton(UiPanel::Throlette, "ArrowUp"), _afterLesson);
    co_await AwaitPress(FindButton(UiPanel::Throlette, "ArrowDown"), Find(UiPanel::Throlette, "HighlightDown"),
                        BattleAxisController::BUTTON_AIR_BREAKS);
    _enemy->IsImmortal = false;
    _analyticsService.TutorialPass("BrakesEnabled");
    co_await AwaitFrame();

    Lock(FindButton(UiPanel::Throlette, "ArrowDown"), _afterLesson);
    BodyOf(Player()).SetVelocity(BodyOf(Player()).Velocity() * SpeedLeft);
    co_await UnpausedSeconds(0.5f);
}

Routine ChaseTargetStep::FinishWithCannon() {
    SetAutoshooting(true);
    ForcePanel(UiPanel::Crosshair, true);
    Hud().GetPanel(UiPanel::Crosshair).Object().SetActive(true);
    co_await Seconds(Patience);
    _enemy->Suicide(1);  // the cannon is empty, or can't reach him
}

}  // namespace Corvane::Falvora::Tutorial
