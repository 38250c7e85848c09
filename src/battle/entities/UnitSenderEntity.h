#pragma once

#include "battle/entities/UnitEntity.h"

namespace Corvane::Falvora::Battle {

/// Of a unit that this client controls: tells the others how it is and what becomes of it.
class UnitSenderEntity : public UnitEntity {
public:
    using Base = UnitEntity;

    void Die(Units::Unit&) override;
    /// Only asks for it: the unit ends on all clients alike, when the server says so.
    void Destroy(Units::Unit&) override;
    void Spawn(Units::Unit&) override;
    void UseRocketTrap(Units::Unit&) override;

    void OnSerializeState(Taurel::MessageBuffer& message) override;
};

/// Of a mothership's gun, or of air defence.
class StructureSenderEntity : public UnitSenderEntity, public IStructureEventManager {
public:
    using Base = UnitSenderEntity;
};

}  // namespace Corvane::Falvora::Battle
