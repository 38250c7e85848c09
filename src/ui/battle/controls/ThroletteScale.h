#pragma once

#include "ui/battle/controls/ThroletteControl.h"

namespace Corvane::Falvora::UI {

/// Base of the throttles whose position goes from 0 to 1, with the brake at one end and the afterburner at the other.
/// They steer for a human pilot, and only show what a computer pilot does.
class ThroletteScale : public ThroletteControl {
public:
    using Base = ThroletteControl;
    static constexpr float THROTTLE_RANGE = 100;
    static constexpr float FORSAGE_STARTS_AT = 0.95f, BRAKE_STARTS_AT = 0.05f;

    void SetSliderValue(Unit* prevUnit, Unit& currentUnit) override;
    void OnUnitSpawn(Unit& unit) override;
    void OnZeroFuel();

protected:
    void Update(Unit& player, IInputController& input) final;

    virtual void Write(Unit& player, IInputController& input) = 0;
    virtual void Read(const Unit& player, const IInputController& input) = 0;
    virtual void SetPosition(float position) = 0;

    void ShowThrottle(bool forsage);

private:
    Ref<Unit> _unit;
    bool _hasReported = false;  // an unexpected pilot
};

}  // namespace Corvane::Falvora::UI
