#include "units/motherships/MothershipController.h"

#include "battle/TargetsManager.h"
#include "units/HealthController.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

void MothershipController::OnUnitInitialized(Units::Unit& unit) {
    MothershipUnitData& data = *unit.MothershipData();
    data.WasArmed = true;
    unit.MothershipEventsManager()->OnMothershipWeakened.Subscribe(this, &MothershipController::OnMothershipWeakened);
    if (data.State == MothershipState::Weak) OnMothershipWeakened(unit);
}

void MothershipController::OnMothershipWeakened(Units::Unit&) {
    Units::Unit& mothership = *Unit();
    mothership.MothershipData()->State = MothershipState::Weak;
    if (mothership.Parts().Target) return;  // a new master has said it again
    mothership.AddController<HealthController>();
    mothership.AddController<Target>().SetType(TargetType::Static);
}

}  // namespace Corvane::Falvora::Units
