#include "units/motherships/MothershipRestoreAreaController.h"

#include "battle/areas/AreaEffects.h"
#include "battle/areas/AreaOfEffect.h"
#include "engine/scene/World.h"
#include "presentation/dolls/MothershipDollDataHolder.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

void MothershipRestoreAreaController::OnUnitInitialized(Units::Unit& unit) {
    const MothershipDollDataHolder& model = *unit.MothershipDollDataHolder();
    SceneObject& area =
        GetWorld().Instantiate(*model.RestoreAreaPrefab(), {.parent = model.RestorePoint(), .local = Pose()});
    _area = area.Get<AreaOfEffect>();
    _area->SetTeam(unit.TeamId());
    _area->StartIgnoreTarget(unit);
    _area->SetAsMothershipArea();
    _area->RegisterEffect(area.Add<HealEffect>());
    _area->RegisterEffect(area.Add<RestoreAllWeaponsAmmo>());
    _area->RegisterEffect(area.Add<RestoreRocketTraps>());

    IMothershipEventsManager& events = *unit.MothershipEventsManager();
    events.OnStructureSpawned.Subscribe(this, &MothershipRestoreAreaController::OnStructureSpawned);
    events.OnStructureDestroyed.Subscribe(this, &MothershipRestoreAreaController::OnStructureDestroyed);
    for (const Ref<Units::Unit>& structure : unit.MothershipData()->Cannons())
        if (structure) OnStructureSpawned(*structure);
}

void MothershipRestoreAreaController::Clear() {
    if (_area) _area->Object().Destroy();
}

void MothershipRestoreAreaController::OnStructureSpawned(Units::Unit& structure) {
    _area->StartIgnoreTarget(structure);
}

void MothershipRestoreAreaController::OnStructureDestroyed(Units::Unit& structure) {
    _area->StopIgnoreTarget(structure);
}

}  // namespace Corvane::Falvora::Units
