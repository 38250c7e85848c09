#pragma once

#include "core/contexts/BInjectInitiator.h"

namespace Corvane::Falvora {

/// A battle on one of the maps.
class BattleContextInitiator : public BInjectInitiator {
public:
    using Base = BInjectInitiator;

    void OnCreate() override;
};

}  // namespace Corvane::Falvora
