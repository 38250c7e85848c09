#pragma once

#include "battle/spawning/SpawnManager.h"
#include "core/contexts/BattleContextInitiator.h"

namespace Corvane::Falvora {

/// Puts the player into the air over any map, without a server, a room or anybody else: for trying out aircraft,
/// controls and maps. It flies the first aircraft that the player has, or one that the scene describes. Who crashes
/// begins anew.
class TestFlight : public BattleContextInitiator {
public:
    using Base = BattleContextInitiator;
    static void Describe(Type<TestFlight>& type);

    void OnCreate() override;
    void OnSceneCreated() override;

private:
    /// As the item of an aircraft would say it.
    struct Statistics {
        std::string ResourcesName;
        float Speed = 0, AfterburnerCoef = 1, EngineThrustForce = 0, HalvingAltitude = 0;
        float Mass = 0, LiftFullCoef = 0, SoundBarrier = 0, Hitpoints = 0, Fuel = 0, FuelRegen = 0, FuelSpend = 0;
        static void Describe(Type<Statistics>& type);
    };
    std::shared_ptr<Aircraft> MakeAircraft() const;
    void Spawn();
    void OnPlayerUpdated(Unit*, Unit& unit);
    void OnUnitSpawned(Unit& unit, SpawnPoint&);
    void OnUnitDie(Unit& unit);
    Routine BeginAnew(Ref<Unit> dead);

    Statistics _aircraft;
    bool _flyByForces = false;  // all the time, not only after a collision
    SpawnManager* _spawns = nullptr;
};

}  // namespace Corvane::Falvora
