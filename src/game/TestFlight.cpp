/*
 * Runs an offline team deathmatch in which the player spawns at once and again after each death.
 * OnCreate fixes the mode before the base class builds the battle context from it. OnSceneCreated
 * then hooks up the spawn and player events and makes the first spawn. From there events drive the
 * loop: OnPlayerUpdated listens for the death of the player's new unit, OnUnitDie starts
 * BeginAnew, and that leads back to Spawn.
 */
#include "game/TestFlight.h"

#include "battle/BattleSettings.h"
#include "battle/BattleUnitsHolder.h"
#include "battle/UnitsCreationListener.h"
#include "engine/scene/World.h"
#include "flight/PhysicalAircraft.h"
#include "units/aircraft/PhysicsController.h"

namespace Corvane::Falvora {

void TestFlight::Describe(Type<TestFlight>& type) {
    using Self = TestFlight;
    type.Fields<&Self::_aircraft, &Self::_flyByForces>();
}

void TestFlight::Statistics::Describe(Type<Statistics>& type) {
    using Self = Statistics;
    type.Fields<&Self::ResourcesName, &Self::Speed, &Self::AfterburnerCoef, &Self::EngineThrustForce,
                &Self::HalvingAltitude, &Self::Mass, &Self::LiftFullCoef, &Self::SoundBarrier, &Self::Hitpoints,
                &Self::Fuel, &Self::FuelRegen, &Self::FuelSpend>();
}

void TestFlight::OnCreate() {
    // Taken from the root context, since the battle context does not exist yet. The base reads
    // Mode and Online while it registers its services, so both must be set before Base::OnCreate
    // runs.
    BattleSettings& settings = GetWorld().rootContext->Resolve<BattleSettings>();
    settings.Online = false;
    settings.Mode = VessikRoomType::TeamDeathMatch;
    Base::OnCreate();
}

void TestFlight::OnSceneCreated() {
    Context& context = *CurrentContext();
    context.Resolve<UnitsCreationListener>().Initialize();
    // This and the spawn event are subscribed before the first Spawn, so the first unit gets the
    // same treatment as later ones.
    context.Resolve<BattleUnitsHolder>().OnPlayerUpdated.Subscribe(this, &TestFlight::OnPlayerUpdated);
    _spawns = &context.Resolve<SpawnManager>();
    _spawns->OnUnitSpawned.Subscribe(this, &TestFlight::OnUnitSpawned);
    _spawns->Initialize();

    const auto& owned = context.Resolve<PlayerProfile>().Aircrafts();
    _spawns->OverridePlayerAircraft(owned.empty() ? MakeAircraft() : owned.front());
    Spawn();
}

std::shared_ptr<Aircraft> TestFlight::MakeAircraft() const {
    auto definition = std::make_shared<AircraftStaticData>();
    definition->Name = definition->PrefabName = _aircraft.ResourcesName;
    definition->Mass = _aircraft.Mass;
    definition->AfterburnerCoef = _aircraft.AfterburnerCoef;
    definition->LiftFullCoef = _aircraft.LiftFullCoef;
    definition->SoundBarrier = _aircraft.SoundBarrier;
    definition->HalvingAltitude = _aircraft.HalvingAltitude;
    definition->Speed.Value = {_aircraft.Speed};
    definition->EngineThrustForce.Value = {_aircraft.EngineThrustForce};
    definition->Hitpoints.Value = {_aircraft.Hitpoints};
    definition->Fuel.Value = {_aircraft.Fuel};
    definition->FuelRegen.Value = {_aircraft.FuelRegen};
    definition->FuelSpend.Value = {_aircraft.FuelSpend};
    return std::make_shared<Aircraft>(definition, AircraftData::DefaultSetup(definition, 0));
}

void TestFlight::Spawn() {
    constexpr int AnyTeam = 0;
    _spawns->Spawn(0, UnitControlType::AircraftUser, CurrentContext()->Resolve<PlayerProfile>().Id(), AnyTeam);
}

void TestFlight::OnUnitSpawned(Unit& unit, SpawnPoint&) {
    // A respawn brings another unit, so the flag has to be cleared per unit and not once for the
    // scene.
    if (_flyByForces) unit.Parts().PhysicsController->Aircraft()->AircraftInput().SuperCasual = false;
}

void TestFlight::OnPlayerUpdated(Unit*, Unit& unit) {
    unit.EventsManager().OnDie.Subscribe(this, &TestFlight::OnUnitDie);
}

void TestFlight::OnUnitDie(Unit& unit) {
    StartRoutine(BeginAnew(&unit));
}

Routine TestFlight::BeginAnew(Ref<Unit> dead) {
    co_await Seconds(2);
    // The unit may have vanished during the two seconds, which the Ref reveals. The player spawns
    // anew either way.
    if (dead) dead->EventsManager().Destroy(*dead);
    Spawn();
}

}  // namespace Corvane::Falvora
