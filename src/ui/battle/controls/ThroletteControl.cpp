#include "ui/battle/controls/ThroletteControl.h"

#include "battle/spawning/SpawnPoint.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Text.h"
#include "flight/PhysicalAircraft.h"
#include "units/aircraft/IInputController.h"
#include "units/aircraft/PhysicsController.h"

namespace Corvane::Falvora::UI {

void ThroletteControl::Describe(Type<ThroletteControl>& type) {
    type.Fields<&ThroletteControl::_throletteValueText>();
    type.RunsAt(FrameOrder::TouchControls);
}

// ---- the aircraft ----

void ThroletteControl::OnStart() {
    _brakeLetter = Translate("Hud/Brake");
    _afterburnerLetter = Translate("Hud/Afterburner");
    _unitsHolder->OnPlayerUpdated.Subscribe(this, &ThroletteControl::SetSliderValue);
    if (Unit* player = _unitsHolder->Player()) SetSliderValue(nullptr, *player);
}

void ThroletteControl::SetSliderValue(Unit* prevUnit, Unit& currentUnit) {
    if (prevUnit) prevUnit->EventsManager().OnSpawn.Unsubscribe(this, &ThroletteControl::OnUnitSpawn);
    currentUnit.EventsManager().OnSpawn.Subscribe(this, &ThroletteControl::OnUnitSpawn);
    if (currentUnit.SpawnedAt()) OnUnitSpawn(currentUnit);
}

float ThroletteControl::GetInitialThrottle(const Unit& unit) {
    auto* point = dynamic_cast<AircraftSpawnPoint*>(unit.SpawnedAt());
    return point ? point->initialEnginePower : 0;
}

bool ThroletteControl::IsAfterburnerOn(const Unit& unit) {
    PhysicsController* physics = unit.Parts().PhysicsController.Get();
    return physics && physics->Aircraft() && physics->Aircraft()->AircraftInput().AfterburnersOn;
}

IInputController* ThroletteControl::InputOf(const Unit& unit) {
    return unit.Parts().InputController.Get();
}

void ThroletteControl::OnFrame() {
    Unit* player = _unitsHolder->Player();
    IInputController* input = player ? InputOf(*player) : nullptr;  // a dead one has none
    if (input) Update(*player, *input);
}

// ---- what is shown ----

void ThroletteControl::SmoothTowards(float throttle) {
    _throttleSmooth = SmoothDamp(_throttleSmooth, throttle, _throttleSmoothRef, 0.1f, Time::Delta());
}

void ThroletteControl::ShowBrake() {
    _throletteValueText->SetText(_brakeLetter);
}

void ThroletteControl::ShowAfterburner() {
    _throletteValueText->SetText(_afterburnerLetter);
}

void ThroletteControl::ShowValue(float number) {
    _throletteValueText->SetText(std::to_string(int(RoundHalfToEven(number))));
}

}  // namespace Corvane::Falvora::UI
