#pragma once

#include "battle/entities/UnitEntity.h"

namespace Corvane::Falvora::Battle {

/// Of a unit that another client controls: its health and fuel are what that one tells.
class UnitReceiverEntity : public UnitEntity {
public:
    using Base = UnitEntity;

    void UpdateState(Taurel::MessageBuffer& message, float sentTime) override;
};

/// Of a mothership's gun, or of air defence.
class StructureReceiverEntity : public UnitReceiverEntity, public IStructureEventManager {
public:
    using Base = UnitReceiverEntity;
};

}  // namespace Corvane::Falvora::Battle
