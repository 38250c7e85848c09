#include "core/LeadAiming.h"
#include "flight/PhysicalAircraft.h"
#include "presentation/camera/PlayerCamera.h"
#include "units/aircraft/HumanAircraftInputController.h"
#include "units/targets/TargetController.h"

// The camera's other half: it turns the stick into the direction in which the aircraft wants to fly.

namespace Corvane::Falvora::Effects {

bool PlayerCamera::IsSteeredByPlayer() const {
    const UnitParts& parts = _unit->Parts();
    return dynamic_cast<HumanAircraftInputController*>(parts.InputController.Get()) && !parts.FlightAssistant;
}

/// The stick leans the direction of flight to where it points on the screen.
void PlayerCamera::UpdateArcadeDirector(PhysicalAircraft& aircraft) {
    constexpr float StillTowardsEnemy = 0.2f;
    if (!IsSteeredByPlayer()) return;
    const FlightInputData& input = *_unit->AircraftData()->FlightInput();
    const SceneObject& hinge = HingeTransform();
    const Vector3 nose = aircraft.Object().Forward();
    const Vector3 aim = _autoaimOverride ? *_autoaimOverride : GetEnemyAutoaimDirection(nose);

    const float rest = Clamp01(1 - std::fabs(input.Roll) - std::fabs(input.Pitch));  // of the stick's way
    const Vector3 desired = hinge.Right() * input.Roll + hinge.Up() * input.Pitch + nose * rest;
    const bool isSteering = input.Roll != 0 || input.Pitch != 0;
    if (_trackedEnemy && isSteering && Dot(Normalize(desired), aim) < StillTowardsEnemy) DropTrackedEnemy();
    aircraft.AircraftInput().SetArcadeDirection(Normalize(RotateTowards(desired, aim, rest)));
}

/// The stick moves the control surfaces; here is only the help towards an enemy, unless it goes right or up.
void PlayerCamera::UpdateProDirector(PhysicalAircraft& aircraft) {
    constexpr float LetsGo = 0.4f;
    if (!IsSteeredByPlayer()) return;
    const Vector3 nose = aircraft.Object().Forward();
    const Vector3 aim = GetEnemyAutoaimDirection(nose);
    if (!_trackedEnemy) return aircraft.AircraftInput().SetArcadeDirection(ZeroVector);

    const FlightInputData& input = *_unit->AircraftData()->FlightInput();
    const float stick = input.Roll + input.Pitch;
    const float strength = Clamp01(1 - 10 * stick);
    if (stick > LetsGo) DropTrackedEnemy();
    aircraft.AircraftInput().SetArcadeDirection(Normalize(RotateTowards(nose, aim, strength)) * strength);
}

/// To where a shot would meet the enemy near the nose; zero if there is none.
Vector3 PlayerCamera::GetEnemyAutoaimDirection(const Vector3& direction) {
    if (!_trackedEnemy) _trackedEnemy = GetEnemyToTrack(direction);
    if (!_trackedEnemy) return ZeroVector;

    const Vector3 position = _unit->Object().Position();
    const Vector3 enemyPosition = _trackedEnemy->Object().Position();
    if (AngleDegrees(enemyPosition - position, direction) > AUTOAIM_MAX_ANGLE) {
        DropTrackedEnemy();
        return ZeroVector;
    }
    UnitData& data = *_unitsHolder->Player()->Data();
    const auto& weapon = data.Status().PrimaryWeapon();
    if (!weapon) return Normalize(enemyPosition - position);
    const Target* target = _trackedEnemy->Parts().Target.Get();
    const Vector3 aimPoint = Utility::FirstOrderIntercept(position, data.Flight()->Velocity(), weapon->Speed(),
                                                          enemyPosition, target ? target->Velocity() : ZeroVector);
    return Normalize(aimPoint - position);
}

Unit* PlayerCamera::GetEnemyToTrack(const Vector3& direction) const {
    const TargetController* controller = _unit->Parts().TargetController.Get();
    if (!controller) return nullptr;
    const Vector3 position = _unit->Object().Position();
    const auto angleTo = [&](const Unit& unit) { return AngleDegrees(unit.Object().Position() - position, direction); };

    if (const auto locking = controller->GetAnyLockingTarget()) {
        Unit* unit = locking->Target() ? locking->Target()->Unit() : nullptr;
        return unit && angleTo(*unit) < AUTOAIM_CATCH_ANGLE ? unit : nullptr;
    }

    const Target* self = _unit->Parts().Target.Get();
    Unit* best = nullptr;
    float bestDistance = 2500, bestAngle = AUTOAIM_CATCH_ANGLE;
    for (const auto& info : controller->AllTargets()) {
        Unit* unit = info->Target() ? info->Target()->Unit() : nullptr;
        if (!unit || !unit->IsVisible() || info->Obstacle || (self && self->IsAllyTo(*unit))) continue;
        const float distance = Distance(unit->Object().Position(), position), angle = angleTo(*unit);
        if (distance >= bestDistance || angle >= bestAngle) continue;
        best = unit;
        bestDistance = distance;
        bestAngle = angle;
    }
    return best;
}

}  // namespace Corvane::Falvora::Effects
