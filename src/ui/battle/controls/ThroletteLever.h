#pragma once

#include "ui/battle/controls/ThroletteScale.h"

namespace Corvane::Falvora::UI {

/// A throttle lever: brake at its lower end, afterburner at its upper one.
class ThroletteLever : public ThroletteScale {
public:
    using Base = ThroletteScale;
    static void Describe(Type<ThroletteLever>& type);

    void SetSliderValue(Unit* prevUnit, Unit& currentUnit) override;

protected:
    void Write(Unit& player, IInputController& input) override;
    void Read(const Unit& player, const IInputController& input) override;
    void SetPosition(float position) override;

private:
    void KeepFromAfterburner();

    Ref<Text> _fuelTextValue;
    Ref<Image> _fuelImage, _fuelIcon;
    Ref<Slider> _throletteSlider;  // 0 to 1
};

}  // namespace Corvane::Falvora::UI
