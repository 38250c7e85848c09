#pragma once

#include "ui/battle/controls/ThroletteControl.h"

namespace Kite {
class Image;
class Slider;
}  // namespace Kite

namespace Corvane::Falvora::UI {

/// A throttle lever: brake at its lower end, afterburner at its upper one.
class ThroletteLever : public ThroletteControl {
public:
    using Base = ThroletteControl;
    static constexpr float THROTTLE_RANGE = 100;
    static constexpr float FORSAGE_STARTS_AT = 0.95f, BRAKE_STARTS_AT = 0.05f;

    static void Describe(Type<ThroletteLever>& type);

    void SetSliderValue(Unit* prevUnit, Unit& currentUnit) override;
    void OnUnitSpawn(Unit& unit) override;
    void OnZeroFuel();

protected:
    void Update(Unit& player, IInputController& input) override;

private:
    void Write(Unit& player, IInputController& input);
    void Read(const IInputController& input);
    void KeepFromAfterburner();

    Ref<Text> _fuelTextValue;
    Ref<Image> _fuelImage, _fuelIcon;
    Ref<Slider> _throletteSlider;  // 0 to 1
    Ref<Unit> _unit;
};

}  // namespace Corvane::Falvora::UI
