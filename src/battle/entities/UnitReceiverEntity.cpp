#include "battle/entities/UnitReceiverEntity.h"

#include <algorithm>

namespace Corvane::Falvora::Battle {

void UnitReceiverEntity::UpdateState(Taurel::MessageBuffer& message, float) {
    const float health = message.ReadFloat();
    const float fuel = message.ReadFloat();
    StatusData& status = Status();
    if (!status.IsDead) status.SetCurrentHealth(std::min(health, status.MaxHealth()));
    status.SetCurrentFuel(std::clamp(fuel, 0.0f, status.MaxFuel()));
}

}  // namespace Corvane::Falvora::Battle
