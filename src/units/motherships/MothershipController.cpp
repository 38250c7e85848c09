#include "units/motherships/MothershipController.h"

#include <utility>

#include "battle/TargetsManager.h"
#include "presentation/destruction/DestructionController.h"
#include "units/HealthController.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

void MothershipController::OnUnitInitialized(Units::Unit& unit) {
    IMothershipEventsManager& events = *unit.MothershipEventsManager();
    events.OnMothershipWeakened.Subscribe(this, &MothershipController::OnMothershipWeakened);
    events.OnStructureSpawned.Subscribe(this, &MothershipController::OnStructureSpawned);
    if (unit.MothershipData()->State == MothershipState::Weak) return OnMothershipWeakened(unit);
    if (Target* target = unit.Parts().Target.Get()) Object().DestroyComponent(*target);  // shielded in another hand
}

void MothershipController::OnMothershipWeakened(Units::Unit&) {
    Units::Unit& mothership = *Unit();
    mothership.MothershipData()->State = MothershipState::Weak;
    if (!_weaknesses.empty()) return;  // a new master has said it again
    if (mothership.Data()->Status().controlType != UnitControlType::MothershipRemote)
        _weaknesses.push_back(&mothership.AddController<HealthController>());
    _weaknesses.push_back(&mothership.AddController<DestructionController>());
    auto& target = mothership.KeepController<Target>();
    target.SetType(TargetType::Static);
    _weaknesses.push_back(&target);
}

void MothershipController::OnStructureSpawned(Units::Unit&) {
    Unit()->MothershipData()->State = MothershipState::Default;
    for (const Ref<UnitController>& weakness : std::exchange(_weaknesses, {})) Object().DestroyComponent(*weakness);
}

}  // namespace Corvane::Falvora::Units
