#pragma once

#include <optional>

#include "engine/ui/PointerEvents.h"
#include "ui/battle/controls/ThroletteControl.h"

namespace Corvane::Falvora::UI {

/// A throttle for swipes: up for more power and then the afterburner, down for less and then the brake. A swipe begins
/// on its own field and ends anywhere.
class ThroletteStick : public ThroletteControl, public IPointerPress {
public:
    using Base = ThroletteControl;
    static constexpr float THROTTLE_RANGE = 100, FORSAGE_RANGE = 25;
    static constexpr float SWIPE_SENSITIVITY = 0.013f;  // throttle for each pixel

    static void Describe(Type<ThroletteStick>& type);

    static constexpr float MaxThrottle() { return THROTTLE_RANGE + FORSAGE_RANGE; }
    void OnUnitSpawn(Unit& unit) override;

    void OnStart() override;
    void OnDisable() override { _swipeFinger.reset(); }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent&) override {}  // as one that was called off does, too

protected:
    void Update(Unit& player, IInputController& input) override;

private:
    void ProcessSwipe(const StatusData& status);
    void OnSwipe(const StatusData& status);
    void ShowThrottle(bool isBurning);

    Ref<Image> _fuelImage;
    Color _fuelDefaultColor;
    Input* _input = nullptr;
    Vector2 _firstPressPos{0}, _secondPressPos{0};  // pixels
    Vector2 _currentSwipe{0};                       // its direction
    std::optional<int> _swipeFinger;                // the last that went down on its field
    float _throttle = 0;                            // of all who steer, 0 to 1
    float _localThrottle = 0;                       // what this one says
    bool _forsage = false, _break = false;          // as the swipes left them
};

}  // namespace Corvane::Falvora::UI
