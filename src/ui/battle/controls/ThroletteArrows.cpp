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

    Base::SetSliderValue(prevUnit, currentUnit);
}

void ThroletteArrows::OnUnitSpawn(Unit& unit) {
    _forsage = false;
    _throttleSmooth = 1;  // or it would read "braking" for as long as a lesson holds the time
    Base::OnUnitSpawn(unit);
}

/// Somebody else flies; the control only shows it.
void ThroletteArrows::Read(const Unit& player, const IInputController& input) {
    _throttleSmooth = input.Throttle();
    _throttle = input.Forsage() ? THROTTLE_RANGE : FORSAGE_STARTS_AT * input.Throttle();
    ShowThrottle(input.Forsage());
    ShowFuel(player.Data()->Status());
}

void ThroletteArrows::Write(Unit& player, IInputController& input) {
    const StatusData& status = player.Data()->Status();
    _forsage = _forsage && input.Forsage();  // it may have gone out while the arrows were hidden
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
    ShowFuel(status);
}

void ThroletteArrows::ShowFuel(const StatusData& status) {
    const float fuel = status.CurrentFuelRelative();
    _fuelTextValue->SetText(std::to_string(int(status.CurrentFuel())));
    _fuelIndicator->SetFillAmount(fuel);
    _fuelImage->SetColor(fuel < 1 ? UiConstants::BlueColor() : Color());
}

}  // namespace Corvane::Falvora::UI
