#pragma once

#include "ui/battle/controls/PushButton.h"
#include "ui/battle/controls/ThroletteScale.h"

namespace Corvane::Falvora::UI {

/// A throttle of two buttons. The aircraft flies at full power by itself; a tap on the upper one lights the
/// afterburner, which burns until the fuel is gone or the lower one is pressed, and that one brakes while it is held.
class ThroletteArrows : public ThroletteScale {
public:
    using Base = ThroletteScale;
    static void Describe(Type<ThroletteArrows>& type);

    void SetSliderValue(Unit* prevUnit, Unit& currentUnit) override;
    void OnUnitSpawn(Unit& unit) override;

protected:
    void Write(Unit& player, IInputController& input) override;
    void Read(const Unit& player, const IInputController& input) override;
    void SetPosition(float position) override { _throttle = position; }

private:
    void ShowFuel(const StatusData& status);

    Ref<Text> _fuelTextValue;
    Ref<Image> _fuelImage, _fuelIndicator, _noFuelIndicator;
    Ref<PushButton> _arrowUp, _arrowDown;
    float _throttle = 0;
    bool _forsage = false;  // lit
};

}  // namespace Corvane::Falvora::UI
