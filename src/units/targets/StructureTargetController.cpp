#include "units/targets/StructureTargetController.h"

#include "presentation/dolls/StructureDollDataHolder.h"

namespace Corvane::Falvora::Units {

void StructureTargetController::OnUnitInitialized(Units::Unit& unit) {
    TargetController::OnUnitInitialized(unit);
    if (const StructureDollDataHolder* model = unit.StructureDataHolder()) _barrel = model->Barrel();
}

bool StructureTargetController::IsInViewOfWeapon(const Weapon* weapon, const TargetInfo& target) const {
    const auto* airDefence = dynamic_cast<const AirDefence*>(weapon);
    if (!airDefence) return TargetController::IsInViewOfWeapon(weapon, target);
    if (!target.Target()) return false;

    const AirDefenceStaticData& limits = airDefence->AirDefenceStaticData();
    const Vector3 toTarget = target.Target()->Position() - Object().Position();
    if (AngleDegrees(toTarget, Object().Up()) < limits.ZenithAngle) return true;
    const Vector3 level = ProjectOnPlane(toTarget, Object().Up());
    return AngleDegrees(level, Object().Forward()) < limits.AzimuthAngleDegrees &&
           AngleDegrees(level, toTarget) < limits.ElevationAngleDegrees;
}

}  // namespace Corvane::Falvora::Units
