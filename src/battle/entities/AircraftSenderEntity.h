#pragma once

#include "battle/entities/UnitSenderEntity.h"

namespace Corvane::Falvora::Battle {

/// Also tells what the pilot does: stick, throttle, trigger, weapons and targets.
class AircraftSenderEntity : public UnitSenderEntity, public IAircraftEventsManager {
public:
    using Base = UnitSenderEntity;

    void WeaponShoot(WeaponController& weapon) override;
    void OnSerializeState(Taurel::MessageBuffer& message) override;

private:
    bool _hasFired = false;  // the gun, since the last state: a short burst may begin and end between two
};

}  // namespace Corvane::Falvora::Battle
