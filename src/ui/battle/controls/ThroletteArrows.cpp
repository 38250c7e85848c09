#include "ui/battle/controls/ThroletteArrows.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/UiConstants.h"
#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora::UI {

void ThroletteArrows::Describe(Type<ThroletteArrows>& type) {
    using Self = ThroletteArrows;
    type.Fields<&Self::_fuelTextValue, &Self::_fuelImage, &Self::_fuelIndicator, &Self::_noFuelIndicator,
                &Self::_arrowUp, &Self::_arrowDown>();
}

void ThroletteArrows::SetSliderValue(Unit* prevUnit, Unit& currentUnit) {
    const bool usesFuel = currentUnit.AircraftData()->Profile()->Fuel() > 0;
    SceneObjectUtils::SetBehaviourEnabledFast(*_fuelImage, usesFuel);
    SceneObjectUtils::SetBehaviourEnabledFast(*_fuelTextValue, usesFuel);
    SceneObjectUtils::SetBehaviourEnabledFast(*_noFuelIndicator, !usesFuel);

    if (prevUnit) prevUnit->Data()->Status().OnZeroFuel.Unsubscribe(this, &ThroletteArrows::OnZeroFuel);
    currentUnit.Data()->Status().OnZeroFuel.Subscribe(this, &ThroletteArrows::OnZeroFuel);
    _unit = &currentUnit;
    Base::SetSliderValue(prevUnit, currentUnit);
}

void ThroletteArrows::OnUnitSpawn(Unit& unit) {
    _forsage = false;
    if (GetPilot(unit) != Pilot::Human) return;
    const float throttle = GetInitialThrottle(unit);
    InputOf(unit)->SetThrottle(*this, throttle);
    _throttle = FORSAGE_STARTS_AT * throttle;
}

void ThroletteArrows::OnZeroFuel() {
    _throttle = FORSAGE_STARTS_AT;
    if (!_unit || GetPilot(*_unit) != Pilot::Human) return;
    InputOf(*_unit)->SetForsage(*this, false);
    InputOf(*_unit)->SetThrottle(*this, FORSAGE_STARTS_AT);
}

void ThroletteArrows::Update(Unit& player, IInputController& input) {
    switch (GetPilot(player)) {
        case Pilot::Human:
            Write(player, input);
            break;
        case Pilot::Computer:
            Read(input);
            break;
        case Pilot::Unexpected:
            return ReportUnexpectedPilot();
    }
    ShowFuel(player.Data()->Status());
}

/// Somebody else flies; the control only shows it.
void ThroletteArrows::Read(const IInputController& input) {
    _throttleSmooth = input.Throttle();
    _throttle = input.Forsage() ? THROTTLE_RANGE : FORSAGE_STARTS_AT * input.Throttle();
    ShowThrottle(input.Forsage());
}

void ThroletteArrows::Write(Unit& player, IInputController& input) {
    const StatusData& status = player.Data()->Status();
    if (_arrowUp->Pressed()) {
        _arrowDown->ForceUnpressed();
        _forsage = (IsAfterburnerOn(player) && status.HasFuel()) || status.AbleToRestartAfterburner();
        if (!status.HasFuel()) _arrowUp->ForceUnpressed();
    }
    const bool isBraking = _arrowDown->Pressed();
    if (isBraking) {
        _arrowUp->ForceUnpressed();
        _forsage = false;
    }
    _throttle = isBraking ? 0 : 1;
    if (status.CurrentFuelRelative() <= 0) _forsage = false;

    input.SetForsage(*this, _forsage);
    input.SetThrottle(*this, _throttle);
    input.SetBreak(*this, isBraking);
    SmoothTowards(_throttle);
    ShowThrottle(_forsage);
}

void ThroletteArrows::ShowThrottle(bool forsage) {
    if (_throttleSmooth <= BRAKE_STARTS_AT) {
        ShowValue("B");
    } else if (forsage) {
        ShowValue("F");
    } else {
        ShowValue(_throttleSmooth / FORSAGE_STARTS_AT * THROTTLE_RANGE);
    }
}

void ThroletteArrows::ShowFuel(const StatusData& status) {
    const float fuel = status.CurrentFuelRelative();
    _fuelTextValue->SetText(std::to_string(static_cast<int>(status.CurrentFuel())));
    _fuelIndicator->SetFillAmount(fuel);
    _fuelImage->SetColor(fuel < 1 ? UiConstants::BlueColor() : Color());
}

}  // namespace Corvane::Falvora::UI
