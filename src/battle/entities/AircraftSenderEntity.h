#pragma once

#include "battle/entities/UnitSenderEntity.h"

namespace Corvane::Falvora::Battle {

/// Also tells what the pilot does: stick, throttle, trigger, weapons and targets.
class AircraftSenderEntity : public UnitSenderEntity, public IAircraftEventsManager {
public:
    using Base = UnitSenderEntity;

    void OnSerializeState(Taurel::MessageBuffer& message) override;
};

}  // namespace Corvane::Falvora::Battle
