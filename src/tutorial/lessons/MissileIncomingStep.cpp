/*
 * Runs the flares lesson as one coroutine: it puts a fake missile behind the player, shows it on
 * the CCTV panel, then waits until he presses the flares button. What the lesson changes is noted
 * in undo lists of different lifetimes, so each change is taken back at its own time.
 */
#include "tutorial/lessons/MissileIncomingStep.h"

#include "battle/projectiles/Projectile.h"
#include "engine/base/Random.h"
#include "engine/scene/World.h"
#include "presentation/camera/ProjectileCamera.h"
#include "ui/battle/awareness/sights/CCTVCameraPanel.h"
#include "ui/battle/controls/PushButton.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Tutorial {

Routine MissileIncomingStep::Teach() {
    ShowWeapons();
    const Ref<PushButton> flares = FindButton(UiPanel::Status, "Flares");
    Hide(Find(UiPanel::Status, "Missiles"), _afterSequence);
    Hide(&flares->Object(), _afterExercise);

    const Ref<Projectile> missile = &CreateFakeProjectile();
    ForcePanel(UiPanel::CCTVCamera, true);
    Hud().GetPanel<CCTVCameraPanel>(UiPanel::CCTVCamera)->ShowProjectile(*missile);
    Say("Battle_Tutorial/AttackingByRocket");
    co_await Seconds(1.5f);
    co_await AwaitFrame();

    // Brings back the flares button, hidden until now so that he sees the missile first.
    _afterExercise.Run();
    if (auto* camera = missile->Get<TutorialProjectileCamera>()) camera->KeepDistance();
    co_await AwaitPress(flares, flares->Object().FindBelow("Highlight"), BattleAxisController::BUTTON_USE_ROCKET_TRAP);
    // The threat ends here, while the missile object itself stays until _afterLesson destroys it.
    missile->IsTargetInView = false;
    Player().Data()->Battle().UnregisterMissile(*missile);

    Say(SUCCESS_MESSAGE);
    co_await Seconds(2);
    Lock(flares.Get(), _afterSequence);
}

/// With its target it is known to the player's missile warning.
Projectile& MissileIncomingStep::CreateFakeProjectile() {
    constexpr int Nearest = 500, TooFar = 550;  // m behind him
    constexpr float Below = 100;
    World& world = World::Current();
    auto& missile =
        world.Instantiate<Projectile>(*world.GetAssets().Load<Template>("Dolls/Projectile/FakeTutorialProjectile"));
    _afterLesson.Add(&missile.Object(), [](SceneObject& object) { object.Destroy(); });
    missile.isFake = true;
    missile.SetTarget(Player().Parts().Target.Get());
    missile.IsTargetInView = true;

    const SceneObject& player = Player().Object();
    // At 500 m, the vector is 500 forward and 100 up. Subtracted from his position, it puts the
    // missile 500 m behind and 100 m below him, and as its heading it points straight at him.
    const Vector3 toPlayer = player.Forward() * float(Random::Shared().Range(Nearest, TooFar)) + player.Up() * Below;
    missile.Object().SetPose(player.Position() - toPlayer, LookRotation(toPlayer));
    return missile;
}

}  // namespace Corvane::Falvora::Tutorial
