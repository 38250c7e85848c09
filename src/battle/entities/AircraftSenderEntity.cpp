#include "battle/entities/AircraftSenderEntity.h"

#include <utility>

#include "battle/weapons/WeaponController.h"
#include "units/targets/TargetInfo.h"

namespace Corvane::Falvora::Battle {

static std::int32_t IdOf(const StatusData::WeaponRef& weapon) {
    return weapon ? weapon->Id() : 0;
}

static std::int32_t IdOf(const StatusData::TargetRef& target) {
    return target && target->Target() ? target->Target()->UserId() : 0;
}

/// The others don't work out its heat and its clip.
static bool IsGunReady(const StatusData& status) {
    const auto* gun = status.WeaponStatus.Find(status.PrimaryWeapon());
    return gun && (*gun)->HaveAmmoInClip() && !(*gun)->IsOverheated();
}

void AircraftSenderEntity::WeaponShoot(WeaponController& weapon) {
    _hasFired |= weapon.Weapon() == Status().PrimaryWeapon();
    Base::WeaponShoot(weapon);
}

void AircraftSenderEntity::OnSerializeState(Taurel::MessageBuffer& message) {
    Base::OnSerializeState(message);
    AircraftUnitData& data = *Unit()->AircraftData();
    message.Write(data.FlightInput()->Pitch);
    message.Write(data.FlightInput()->Roll);
    message.Write(data.FlightInput()->Throttle);
    const bool hasFired = std::exchange(_hasFired, false);
    message.Write((data.BattleInput().FirePrimary && IsGunReady(data.Status())) || hasFired);
    message.Write(IdOf(data.Status().PrimaryWeapon()));
    message.Write(IdOf(data.Status().SecondaryWeapon()));
    message.Write(IdOf(data.Status().PrimaryWeaponTarget()));
    message.Write(IdOf(data.Status().SecondaryWeaponTarget()));
}

}  // namespace Corvane::Falvora::Battle
