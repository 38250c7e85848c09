#include "battle/entities/UnitSenderEntity.h"

namespace Corvane::Falvora::Battle {

using Taurel::TaurelCommand;

/// The hits of several attackers reach each game in another order, and all have to agree on who has shot it down.
void UnitSenderEntity::Die(Units::Unit& unit) {
    if (const HitRef deciding = unit.Data()->Battle().LastHit()) TellHit(*deciding, 0);
    TaurelEntityGuarantor->SendCommand(TaurelCommand::Die);
    ApplyDie();
}

void UnitSenderEntity::Destroy(Units::Unit&) {
    TaurelEntityGuarantor->SendCommand(TaurelCommand::PleaseDestroy);
}

void UnitSenderEntity::Spawn(Units::Unit&) {
    TaurelEntityGuarantor->SendCommand(TaurelCommand::Spawn);
    ApplySpawn();
}

void UnitSenderEntity::UseRocketTrap(Units::Unit&) {
    TaurelEntityGuarantor->SendCommand(TaurelCommand::UseRocketTrap);
    ApplyUseRocketTrap();
}

void UnitSenderEntity::OnSerializeState(Taurel::MessageBuffer& message) {
    message.Write(Status().CurrentHealth());
    message.Write(Status().CurrentFuel());
}

}  // namespace Corvane::Falvora::Battle
