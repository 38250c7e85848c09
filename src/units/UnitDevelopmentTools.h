#pragma once

#include "data/BattleSettings.h"
#include "units/UnitController.h"

namespace Corvane::Falvora::Units {

/// A place for a developer's experiments with a unit. No control type brings it.
class UnitDevelopmentTools : public UnitController {
public:
    using Base = UnitController;

    void Init(BattleSettings& battleSettings) { _battleSettings = &battleSettings; }

private:
    BattleSettings* _battleSettings = nullptr;
};

}  // namespace Corvane::Falvora::Units
