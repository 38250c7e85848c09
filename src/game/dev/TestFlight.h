#pragma once

#include "battle/spawning/SpawnManager.h"
#include "game/contexts/BattleContextInitiator.h"

namespace Corvane::Falvora {

/// Puts the player into the air over any map, without a room or anybody else: for trying out aircraft, controls and
/// maps. Once he is signed in, he flies the aircraft of his first kit that has one. Who crashes begins anew.
class TestFlight : public BattleContextInitiator {
public:
    using Base = BattleContextInitiator;
    static void Describe(Type<TestFlight>& type) { type.Fields<&TestFlight::_flyByForces>(); }

    void OnCreate() override;
    void OnSceneCreated() override;

private:
    Routine TakeOff();
    void Spawn();
    void OnUnitSpawned(Unit& unit, SpawnPoint&);
    void OnUnitDie(Unit& unit);
    Routine BeginAnew(Ref<Unit> dead);

    bool _flyByForces = false;  // all the time, not only after a collision
    SpawnManager* _spawns = nullptr;
};

}  // namespace Corvane::Falvora
