/*
 * Puts the local player back at the checkpoint when he touches the trigger, then brings the camera
 * after him and shows a warning. Other units and a dead player pass through without effect.
 */
#include "tutorial/map/TutorialPathBorder.h"

#include "engine/keeping/Localization.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Time.h"
#include "flight/PhysicalAircraft.h"
#include "presentation/camera/PlayerCamera.h"
#include "tutorial/TutorialUtils.h"
#include "ui/battle/feeds/MessagePanel.h"
#include "units/Unit.h"
#include "units/aircraft/PhysicsController.h"

namespace Corvane::Falvora::Tutorial {

static void PutAt(const SceneObject& place, Unit& unit, float speed) {
    PhysicalAircraft& aircraft = *unit.Parts().PhysicsController->Aircraft();
    const Vector3 velocity = place.Forward() * speed;
    unit.Object().SetPose(place.Position(), place.Rotation());
    aircraft.Rigidbody()->SetVelocity(velocity);
    // Otherwise the spin of the turn that led him out would go on at the checkpoint.
    aircraft.Rigidbody()->SetAngularVelocity(Vector3(0));
    // The former position must fit the new velocity, or the jump would look like one step of
    // flight. At 138 m/s and a step of 0.02 s, it lies 2.76 m behind the checkpoint.
    aircraft.SetPreviousAirPosition(place.Position() - velocity * Time::FixedStep);  // as if it had flown there
}

void TutorialPathBorder::OnTriggerEnter(Collider& other) {
    Unit* unit = other.Object().GetAbove<Unit>();
    if (!unit || !unit->Data()->Status().isLocalPlayer || unit->Data()->Status().IsDead) return;
    PutAt(*_checkPoint, *unit, REENTRY_SPEED);
    PlayerCamera::Instance->ForceUpdatePlayer(*unit);
    TutorialUtils::HideTutorialMessage();  // it would lie over the warning
    _uiStateManager->GetPanel<MessagePanel>(UiPanel::Messages)
        ->CreateMessage(Translate("Battle_Tutorial/ReturnToPathMessage"), MESSAGE_TIME, true);
}

}  // namespace Corvane::Falvora::Tutorial
