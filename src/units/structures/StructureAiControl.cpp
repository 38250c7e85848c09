#include "units/structures/StructureAiControl.h"

#include "presentation/dolls/StructureDollDataHolder.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

static void TurnBy(SceneObject& part, const Vector3& axis, float radians) {
    part.SetLocalRotation(Normalize(part.LocalRotation() * FromAxisDegrees(axis, radians * DegreesPerRadian)));
}

/// From forward to a point that lies so far aside and ahead; 0 for one on the axis.
static float Bearing(float aside, float ahead) {
    constexpr float OnTheAxis = 1e-3f;  // m
    return std::hypot(aside, ahead) < OnTheAxis ? 0 : std::atan2(aside, ahead);
}

void StructureAiControl::OnUnitInitialized(Units::Unit& unit) {
    _dataHolder = unit.StructureDataHolder();
    SetupWeaponController();
}

void StructureAiControl::OnStep() {
    _aimTo = _targetsManager->GetNearestEnemyTo(Unit()->Parts().Target.Get());
    const StatusData& status = Status();
    BattleInputData& triggers = Unit()->Data()->BattleInput();
    if (status.PrimaryWeapon()) triggers.FirePrimary = status.PrimaryWeaponTarget() != nullptr;
    const bool isRemote = status.controlType == UnitControlType::StructureRemote;
    if (status.SecondaryWeapon()) triggers.FireSecondary = !isRemote && status.SecondaryWeaponTarget();
}

void StructureAiControl::OnFrame() {
    if (!_dataHolder || !_aimTo) return;
    const Vector3 enemy = _aimTo->Position();

    SceneObject& turret = *_dataHolder->Turret();
    const Vector3 fromTurret = turret.PointToLocal(enemy);
    TurnBy(turret, Axis::Up, Bearing(fromTurret.x, fromTurret.z));

    SceneObject& barrel = *_dataHolder->Barrel();
    const Vector3 fromBarrel = barrel.PointToLocal(enemy);
    TurnBy(barrel, -Axis::Right, Bearing(fromBarrel.y, fromBarrel.z));
}

}  // namespace Corvane::Falvora::Units
