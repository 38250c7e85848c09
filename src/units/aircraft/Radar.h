#pragma once

#include "battle/EnemyVisibilityService.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// How far an aircraft sees others, and how easily it is seen itself.
class Radar : public UnitController {
public:
    using Base = UnitController;

    void Init(EnemyVisibilityService& enemyVisibilityService) { _enemyVisibilityService = &enemyVisibilityService; }

    float Power() const { return Unit()->AircraftData()->Profile()->RadarPower(); }
    float Visibility() const { return Unit()->AircraftData()->Profile()->Visibility(); }
    /// The player's side sees it. The service finds that out in every frame.
    bool IsVisible = false;

    void EnterParts(UnitParts& parts) override { parts.Radar = this; }
    void OnStart() override { _enemyVisibilityService->InitializeRadar(*this); }
    void OnDestroy() override { _enemyVisibilityService->RemoveRadar(*this); }

private:
    EnemyVisibilityService* _enemyVisibilityService = nullptr;
};

}  // namespace Corvane::Falvora::Units
