#pragma once

#include "game/contexts/BInjectInitiator.h"

namespace Corvane::Falvora {

/// The scene with which the game starts: loading and signing in.
class StartContextInitiator : public BInjectInitiator {
public:
    using Base = BInjectInitiator;

    void OnCreate() override;
};

}  // namespace Corvane::Falvora
