#include "battle/entities/UnitSenderEntity.h"

namespace Corvane::Falvora::Battle {

using Taurel::TaurelCommand;

void UnitSenderEntity::Die(Units::Unit&) {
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
