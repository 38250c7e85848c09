#include "units/consumables/RocketTrapsController.h"

#include "engine/scene/Time.h"
#include "units/Unit.h"
#include "units/consumables/ConsumablesController.h"

namespace Corvane::Falvora::Units {

void RocketTrapsController::OnStart() {
    Unit()->EventsManager().OnRocketTrapUsed.Subscribe(this, &RocketTrapsController::OnRocketTrapUsed);
}

void RocketTrapsController::OnFrame() {
    if (_isRemote || Time::Now() < _lastUse + USE_DELAY || !Unit()->Data()->BattleInput().UseRocketTraps) return;
    Consumable* flares = Unit()->Parts().ConsumablesController->GetConsumable(ConsumableType::Flares);
    if (!flares || !flares->IsReadyToUse()) return;
    _lastUse = Time::Now();
    Unit()->EventsManager().UseRocketTrap(*Unit());
    flares->Spend(1);
    flares->Reload();
}

void RocketTrapsController::OnRocketTrapUsed(Units::Unit&) {
    if (!_rocketTrapsRoute.IsRunning() && Object().IsActive()) _rocketTrapsRoute = StartRoutine(ReleaseSalvo());
}

Routine RocketTrapsController::ReleaseSalvo() {
    constexpr int Decoys = 3;
    constexpr float Interval = 0.3f;  // seconds
    constexpr float Behind = 3;       // m
    for (int i = 0; i < Decoys; ++i) {
        _trapsManager->CreateRocketTrap(*Unit(), Object().Position() - Object().Forward() * Behind, Object().Rotation(),
                                        Unit()->Data()->Flight()->Velocity());
        co_await Seconds(Interval);
    }
}

}  // namespace Corvane::Falvora::Units
