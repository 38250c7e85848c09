#include "game/dev/TestFlight.h"

#include <algorithm>

#include "battle/UnitsCreationListener.h"
#include "data/BattleSettings.h"
#include "data/StartProfileFixer.h"
#include "engine/scene/World.h"
#include "flight/PhysicalAircraft.h"
#include "units/aircraft/PhysicsController.h"

namespace Corvane::Falvora {

void TestFlight::OnCreate() {
    BattleSettings& settings = GetWorld().rootContext->Resolve<BattleSettings>();
    settings.Online = false;
    settings.Mode = VessikRoomType::TeamDeathMatch;
    Base::OnCreate();
}

void TestFlight::OnSceneCreated() {
    Context& context = *CurrentContext();
    context.Resolve<UnitsCreationListener>().Initialize();
    _spawns = &context.Resolve<SpawnManager>();
    _spawns->OnUnitSpawned.Subscribe(this, &TestFlight::OnUnitSpawned);
    _spawns->Initialize();
    StartRoutine(TakeOff());
}

/// The loading panel brings up the services; the check of the profile is the last of them.
Routine TestFlight::TakeOff() {
    Context& context = *CurrentContext();
    while (!context.Resolve<StartProfileFixer>().Initialized()) co_await NextFrame();

    const auto& kits = context.Resolve<PlayerProfile>().Kits();
    const auto kit = std::ranges::find_if(kits, [](const auto& each) { return each->Aircraft != nullptr; });
    if (kit == kits.end()) throw InvalidOperationError("None of the player's kits holds an aircraft");
    _spawns->OverridePlayerAircraft((*kit)->Aircraft);
    Spawn();
}

void TestFlight::Spawn() {
    constexpr int AnyTeam = 0;
    _spawns->Spawn(0, UnitControlType::AircraftUser, CurrentContext()->Resolve<PlayerProfile>().Id(), AnyTeam);
}

void TestFlight::OnUnitSpawned(Unit& unit, SpawnPoint&) {
    if (_flyByForces) unit.Parts().PhysicsController->Aircraft()->AircraftInput().SuperCasual = false;
    unit.EventsManager().OnDie.Subscribe(this, &TestFlight::OnUnitDie);
}

void TestFlight::OnUnitDie(Unit& unit) {
    StartRoutine(BeginAnew(&unit));
}

Routine TestFlight::BeginAnew(Ref<Unit> dead) {
    co_await Seconds(2);
    if (dead) dead->EventsManager().Destroy(*dead);
    Spawn();
}

}  // namespace Corvane::Falvora
