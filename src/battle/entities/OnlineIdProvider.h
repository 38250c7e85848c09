#pragma once

#include "net/TaurelEntity.h"
#include "units/UnitIdProvider.h"

namespace Corvane::Falvora::Battle {

/// A unit of an online battle has the number of its entity, which the server gives.
class OnlineIdProvider : public UnitIdProvider {
public:
    explicit OnlineIdProvider(TaurelEntity& taurelEntity) : _taurelEntity(&taurelEntity) {}
    int GetUnitId() const override { return _taurelEntity->EntityId(); }

private:
    Ref<TaurelEntity> _taurelEntity;
};

}  // namespace Corvane::Falvora::Battle
