#pragma once

#include "game/contexts/BInjectInitiator.h"

namespace Corvane::Falvora {

/// The main menu with its hangar.
class MenuContextInitiator : public BInjectInitiator {
public:
    using Base = BInjectInitiator;

    void OnCreate() override;
};

}  // namespace Corvane::Falvora
