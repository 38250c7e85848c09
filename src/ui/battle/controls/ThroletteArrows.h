#pragma once

#include "ui/battle/controls/PushButton.h"
#include "ui/battle/controls/ThroletteControl.h"

namespace Kite {
class Image;
}

namespace Corvane::Falvora::UI {

/// A throttle of two buttons. The aircraft flies at full power by itself; a tap on the upper one lights the
/// afterburner, which burns until the fuel is gone or the lower one is pressed, and that one brakes while it is held.
class ThroletteArrows : public ThroletteControl {
public:
    using Base = ThroletteControl;
    static constexpr float THROTTLE_RANGE = 100;
    static constexpr float FORSAGE_STARTS_AT = 0.95f, BRAKE_STARTS_AT = 0.05f;

    static void Describe(Type<ThroletteArrows>& type);

    void SetSliderValue(Unit* prevUnit, Unit& currentUnit) override;
    void OnUnitSpawn(Unit& unit) override;
    void OnZeroFuel();

protected:
    void Update(Unit& player, IInputController& input) override;

private:
    void Write(Unit& player, IInputController& input);
    void Read(const IInputController& input);
    void ShowThrottle(bool forsage);
    void ShowFuel(const StatusData& status);

    Ref<Text> _fuelTextValue;
    Ref<Image> _fuelImage, _fuelIndicator, _noFuelIndicator;
    Ref<PushButton> _arrowUp, _arrowDown;
    Ref<Unit> _unit;
    float _throttle = 0;
    bool _forsage = false;  // lit
};

}  // namespace Corvane::Falvora::UI
