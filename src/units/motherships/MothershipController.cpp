#include "units/motherships/MothershipController.h"

#include "battle/TargetsManager.h"
#include "presentation/destruction/DestructionController.h"
#include "units/HealthController.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

void MothershipController::OnUnitInitialized(Units::Unit& unit) {
    unit.MothershipEventsManager()->OnMothershipWeakened.Subscribe(this, &MothershipController::OnMothershipWeakened);
    if (unit.MothershipData()->State == MothershipState::Weak) OnMothershipWeakened(unit);
}

void MothershipController::OnMothershipWeakened(Units::Unit&) {
    Units::Unit& mothership = *Unit();
    mothership.MothershipData()->State = MothershipState::Weak;
    if (mothership.Parts().Target) return;  // a new master has said it again
    if (mothership.Data()->Status().controlType != UnitControlType::MothershipRemote)
        mothership.AddController<HealthController>();
    mothership.AddController<DestructionController>();
    mothership.AddController<Target>().SetType(TargetType::Static);
}

}  // namespace Corvane::Falvora::Units
