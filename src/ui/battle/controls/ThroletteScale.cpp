#include "ui/battle/controls/ThroletteScale.h"

#include "engine/base/Log.h"
#include "units/aircraft/HumanAircraftInputController.h"

namespace Corvane::Falvora::UI {

static bool IsHuman(const IInputController* input) {
    return dynamic_cast<const HumanAircraftInputController*>(input) != nullptr;
}

void ThroletteScale::SetSliderValue(Unit* prevUnit, Unit& currentUnit) {
    if (prevUnit) prevUnit->Data()->Status().OnZeroFuel.Unsubscribe(this, &ThroletteScale::OnZeroFuel);
    currentUnit.Data()->Status().OnZeroFuel.Subscribe(this, &ThroletteScale::OnZeroFuel);
    _unit = &currentUnit;
    Base::SetSliderValue(prevUnit, currentUnit);
}

void ThroletteScale::OnUnitSpawn(Unit& unit) {
    if (!IsHuman(InputOf(unit))) return;
    const float throttle = GetInitialThrottle(unit);
    InputOf(unit)->SetThrottle(*this, throttle);
    SetPosition(FORSAGE_STARTS_AT * throttle);
}

void ThroletteScale::OnZeroFuel() {
    SetPosition(FORSAGE_STARTS_AT);
    if (!_unit || !IsHuman(InputOf(*_unit))) return;
    InputOf(*_unit)->SetForsage(*this, false);
    InputOf(*_unit)->SetThrottle(*this, FORSAGE_STARTS_AT);
}

void ThroletteScale::Update(Unit& player, IInputController& input) {
    if (IsHuman(&input)) return Write(player, input);
    if (dynamic_cast<BotAircraftInputController*>(&input)) return Read(player, input);
    if (!std::exchange(_hasReported, true)) Log::Error("Unexpected InputController type");
}

void ThroletteScale::ShowThrottle(bool forsage) {
    if (_throttleSmooth <= BRAKE_STARTS_AT) {
        ShowBrake();
    } else if (forsage) {
        ShowAfterburner();
    } else {
        ShowValue(_throttleSmooth / FORSAGE_STARTS_AT * THROTTLE_RANGE);
    }
}

}  // namespace Corvane::Falvora::UI
