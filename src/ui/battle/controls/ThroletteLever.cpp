#include "ui/battle/controls/ThroletteLever.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora::UI {

void ThroletteLever::Describe(Type<ThroletteLever>& type) {
    using Self = ThroletteLever;
    type.Fields<&Self::_fuelTextValue, &Self::_fuelImage, &Self::_fuelIcon, &Self::_throletteSlider>();
}

void ThroletteLever::SetSliderValue(Unit* prevUnit, Unit& currentUnit) {
    const bool usesFuel = currentUnit.AircraftData()->Profile()->Fuel() > 0;
    for (Component* widget : {static_cast<Component*>(_fuelImage.Get()), static_cast<Component*>(_fuelTextValue.Get()),
                              static_cast<Component*>(_fuelIcon.Get())})
        SceneObjectUtils::SetBehaviourEnabledFast(*widget, usesFuel);

    Base::SetSliderValue(prevUnit, currentUnit);
}

void ThroletteLever::SetPosition(float position) {
    _throletteSlider->SetValue(position);
}

void ThroletteLever::KeepFromAfterburner() {
    _throletteSlider->SetValue(std::clamp(_throletteSlider->Value(), 0.0f, FORSAGE_STARTS_AT));
}

void ThroletteLever::Write(Unit& player, IInputController& input) {
    const StatusData& status = player.Data()->Status();
    if (!status.HasFuel()) KeepFromAfterburner();
    const float position = _throletteSlider->Value();
    const bool wantsAfterburner = position > FORSAGE_STARTS_AT;
    const bool hasAfterburner =
        wantsAfterburner && status.HasFuel() && (status.AbleToRestartAfterburner() || IsAfterburnerOn(player));
    if (wantsAfterburner && !hasAfterburner) KeepFromAfterburner();

    SmoothTowards(position);
    ShowThrottle(hasAfterburner);

    input.SetForsage(*this, hasAfterburner);
    input.SetThrottle(*this, Clamp01((position - BRAKE_STARTS_AT) / (FORSAGE_STARTS_AT - BRAKE_STARTS_AT)));
    input.SetBreak(*this, position < BRAKE_STARTS_AT);

    _fuelImage->SetFillAmount(status.CurrentFuelRelative());
    _fuelTextValue->SetText(std::to_string(int(status.CurrentFuel())));
}

/// Somebody else flies; the lever only shows it.
void ThroletteLever::Read(const Unit&, const IInputController& input) {
    const float throttle = input.Throttle();
    _throttleSmooth = throttle;
    _throletteSlider->SetValue(input.Forsage() ? _throletteSlider->Max() : FORSAGE_STARTS_AT * throttle);
    ShowThrottle(input.Forsage());
}

}  // namespace Corvane::Falvora::UI
