#include "ui/battle/controls/ThroletteStick.h"

#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "units/aircraft/IInputController.h"

namespace Corvane::Falvora::UI {

void ThroletteStick::Describe(Type<ThroletteStick>& type) {
    type.Fields<&ThroletteStick::_fuelImage>();
}

void ThroletteStick::OnStart() {
    _input = &Input::Current();
    _fuelDefaultColor = _fuelImage->GetColor();
    Base::OnStart();
}

void ThroletteStick::OnUnitSpawn(Unit& unit) {
    _localThrottle = GetInitialThrottle(unit);
    _forsage = false;
    IInputController* input = InputOf(unit);
    if (!input) return;
    input->SetForsage(*this, false);
    input->SetThrottle(*this, _localThrottle);
}

void ThroletteStick::Update(Unit& player, IInputController& input) {
    const StatusData& status = player.Data()->Status();
    _throttle = Clamp01(input.Throttle());
    _forsage = _forsage && status.HasFuel() && input.Forsage();  // it may have gone out while this was hidden
    ProcessSwipe(status);
    input.SetThrottle(*this, _localThrottle);
    input.SetForsage(*this, _forsage);
    input.SetBreak(*this, _break);

    ShowThrottle(input.Forsage() && status.HasFuel());
    const Color empty{1, 0, 0, 1};
    _fuelImage->SetFillAmount(status.CurrentFuelRelative());
    _fuelImage->SetColor(Lerp(empty, _fuelDefaultColor, status.CurrentFuelRelative()));
}

void ThroletteStick::ShowThrottle(bool isBurning) {
    SmoothTowards(isBurning ? MaxThrottle() : _throttle * THROTTLE_RANGE);
    if (_throttleSmooth <= 0.05f) {
        ShowBrake();
    } else if (_throttleSmooth >= 0.95f * MaxThrottle()) {
        ShowAfterburner();
    } else {
        ShowValue(_throttleSmooth);
    }
}

void ThroletteStick::OnPointerDown(const PointerEvent& event) {
    _swipeFinger = event.touchId;
    _firstPressPos = event.position;
}

void ThroletteStick::ProcessSwipe(const StatusData& status) {
    const Touch* touch = _swipeFinger ? _input->FindTouch(*_swipeFinger) : nullptr;
    if (touch && touch->phase == TouchPhase::Ended) {
        _secondPressPos = touch->position;
        OnSwipe(status);
    }
    if (!touch || touch->phase == TouchPhase::Ended || touch->phase == TouchPhase::Cancelled) _swipeFinger.reset();
}

void ThroletteStick::OnSwipe(const StatusData& status) {
    constexpr float MostSideways = 0.5f;
    _currentSwipe = Normalize(_secondPressPos - _firstPressPos);
    const float change = (_secondPressPos.y - _firstPressPos.y) * SWIPE_SENSITIVITY;
    if (std::fabs(_currentSwipe.x) >= MostSideways) return;

    if (_currentSwipe.y > 0) {
        if (_break) {
            _break = false;
            _localThrottle = Clamp01(change);
        } else if (std::fabs(1 - _throttle) < 0.001f && status.AbleToRestartAfterburner()) {
            _forsage = true;
        } else {
            _localThrottle = Clamp01(_localThrottle + change);
        }
    } else if (_currentSwipe.y < 0) {
        if (_forsage) {
            _forsage = false;
        } else if (_throttle > 0) {
            _localThrottle = Clamp01(_localThrottle + change);
        } else {
            _break = true;
        }
    }
}

}  // namespace Corvane::Falvora::UI
