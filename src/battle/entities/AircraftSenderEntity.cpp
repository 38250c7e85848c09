#include "battle/entities/AircraftSenderEntity.h"

#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora::Battle {

static std::int32_t IdOf(const StatusData::WeaponRef& weapon) {
    return weapon ? weapon->Id() : 0;
}

static std::int32_t IdOf(const StatusData::TargetRef& target) {
    return target && target->Target() ? target->Target()->UserId() : 0;
}

void AircraftSenderEntity::OnSerializeState(Taurel::MessageBuffer& message) {
    Base::OnSerializeState(message);
    AircraftUnitData& data = *Unit()->AircraftData();
    message.Write(data.FlightInput()->Pitch);
    message.Write(data.FlightInput()->Roll);
    message.Write(data.FlightInput()->Throttle);
    message.Write(data.BattleInput().FirePrimary);
    message.Write(IdOf(data.Status().PrimaryWeapon()));
    message.Write(IdOf(data.Status().SecondaryWeapon()));
    message.Write(IdOf(data.Status().PrimaryWeaponTarget()));
    message.Write(IdOf(data.Status().SecondaryWeaponTarget()));
}

}  // namespace Corvane::Falvora::Battle
