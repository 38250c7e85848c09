#include "units/aircraft/WeaponAirdynamics.h"

#include "flight/AircraftCalculations.h"
#include "presentation/dolls/AircraftDollDataHolder.h"
#include "units/Unit.h"
#include "units/aircraft/PhysicsController.h"

namespace Corvane::Aldrix {

PhysicsModification AircraftCalculations::CreatePhysicalModificationFor(const Falvora::Aircraft& aircraft) {
    std::vector<FittedWeapon> fitted;
    for (auto& [slot, weapon] : aircraft.Weapons)
        if (weapon) fitted.push_back({slot, weapon->AmmoMass(), weapon->FullDrag()});
    return CreatePhysicalModificationFor(fitted);
}

PhysicsModification AircraftCalculations::CreatePhysicalModificationFor(Falvora::Unit& unit) {
    std::vector<MountedWeapon> mounted;
    const Falvora::Aircraft& item = *unit.AircraftData()->Profile();
    const auto& states = unit.Data()->Status().WeaponStatus;
    for (const Falvora::ItemSlot& slot : unit.AircraftDataHolder()->Slots()) {
        const auto* weapon = item.Weapons.Find(slot.SlotId());
        const auto* state = weapon && *weapon ? states.Find(*weapon) : nullptr;
        if (!state || !(*state)->HaveAmmo()) continue;
        for (const Ref<SceneObject>& mountPoint : slot.MountPoints())
            mounted.push_back({mountPoint->Position(), (*weapon)->AmmoMass(), (*weapon)->FullDrag()});
    }
    const PhysicalAircraft& aircraft = *unit.Parts().PhysicsController->Aircraft();
    const SceneObject* massCenter = aircraft.MassCenter();
    return CreatePhysicalModificationFor(mounted, (massCenter ? *massCenter : aircraft.Object()).Position(),
                                         aircraft.Object().Rotation());
}

void AircraftCalculations::SetUpWeaponAirdynamics(Falvora::Unit& unit) {
    unit.Parts().PhysicsController->Aircraft()->SetModification(CreatePhysicalModificationFor(unit));
}

}  // namespace Corvane::Aldrix
