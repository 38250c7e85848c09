/*
 * Hands the player's aircraft to the AI by adding its controllers to the unit, and takes them off
 * again when switched off. Switch keeps at most one such object per active scene. OnFrame looks
 * for a new player unit each frame, and OnDestroy gives back the one flown last.
 */
#include "game/dev/Autopilot.h"

#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "units/ai/AircraftAiController.h"
#include "units/ai/BotFlightAssistant.h"
#include "units/ai/RayCaster.h"
#include "units/aircraft/PhysicsController.h"

namespace Corvane::Falvora {

// Returns a reference, so the same call serves to read, set and restore the flag.
static bool& IsSteeredByDirection(Unit& unit) {
    return unit.Parts().PhysicsController->Aircraft()->AircraftInput().AutopilotOn;
}

void Autopilot::Switch(World& world, bool isOn) {
    for (const auto& object : world.scenes->Active().Objects()) {
        if (!object->Get<Autopilot>()) continue;
        // Destroying the object is enough, as its OnDestroy restores manual control. Switching on
        // a second time changes nothing.
        if (!isOn) object->Destroy();
        return;
    }
    if (isOn) world.Create("Autopilot").Add<Autopilot>();
}

void Autopilot::OnFrame() {
    Unit* player = _unitsHolder->Player();
    // Waits until the unit is initialised, and skips one already taken over, so the controllers
    // are added once per unit.
    if (!player || player == _flown.Get() || !player->Initialized() || player->Data()->Status().IsDead) return;
    _flown = player;
    // Sets the flag and remembers its former value in one step, for OnDestroy to put back.
    _wasSteeredByDirection = std::exchange(IsSteeredByDirection(*player), true);
    player->AddController<AircraftAiController>();
    player->AddController<BotFlightAssistant>();
    player->AddController<RayCaster>();
}

void Autopilot::OnDestroy() {
    // A dead or vanished unit has no control left to return, so it is not touched.
    if (!_flown || _flown.IsDestroyed() || _flown->Data()->Status().IsDead) return;
    const UnitParts& parts = _flown->Parts();
    _flown->Object().DestroyComponent(*parts.AircraftAiController);
    _flown->Object().DestroyComponent(*parts.FlightAssistant);
    _flown->Object().DestroyComponent(*parts.RayCaster);
    IsSteeredByDirection(*_flown) = _wasSteeredByDirection;
}

}  // namespace Corvane::Falvora
