#include "ui/battle/controls/StickControl.h"

#include <algorithm>
#include <cmath>

#include "core/scene/SceneObjectUtils.h"
#include "core/settings/ControlSettings.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "ui/battle/controls/ScreenMirroring.h"

namespace Corvane::Falvora::UI {

void StickControl::Describe(Type<StickControl>& type) {
    using Self = StickControl;
    type.Fields<&Self::_stick, &Self::_socle, &Self::_slideMode, &Self::_fixedSockleAlwaysVisible, &Self::_deadZone,
                &Self::_screenHeightRelativeMaxTravel, &Self::_yToXRatio, &Self::_slideSmoothing,
                &Self::_ignoreTouchRects>();
    type.RunsAt(FrameOrder::TouchControls);
}

// ---- life ----

void StickControl::OnCreate() {
    _input = &Input::Current();
    _uiTransform = &Rect::Of(Object());
    _stick->SetActive(false);
    _socle->SetActive(false);
}

void StickControl::OnStart() {
    _canvas = Object().GetAbove<Canvas>();
    _sensivity = Vector2(std::clamp(ControlSettings::GetSettingValue(ControlSettingType::Sensivity), 0.1f, 1.0f));
    MeasureScreen();
}

void StickControl::OnEnable() {
    Release();
    _hasJustAppeared = true;
}

void StickControl::OnDisable() {
    Release();
    _isTouching = false;
    _stick->SetActive(false);
    _socle->SetActive(false);
}

void StickControl::Release() {
    _touchId = NoTouch;
    ControlValue = Vector2(0);
}

/// Whatever counts in pixels.
void StickControl::MeasureScreen() {
    _screenSize = _input->ScreenSize();
    _absoluteMaxStickTravel = _screenHeightRelativeMaxTravel * _screenSize.y;
}

/// Where it is drawn, in pixels: on a long screen the canvas leaves room for a notch.
Box2D StickControl::Area() const {
    const auto corners = _uiTransform->WorldCorners();
    return {Vector2(corners[0]), Vector2(corners[2])};
}

void StickControl::ReflectByY() {
    ReflectOnScreen(Rect::Of(Object()));
}

void StickControl::OnFrame() {
    if (_input->ScreenSize() != _screenSize) MeasureScreen();
    HandleTouches();
    DrawStick();
}

// ---- the finger ----

void StickControl::HandleTouches() {
    Box2D area = Area();
    // Up to the screen's edge: a thumb may rest where there is room for a notch.
    if (_uiTransform->AnchorMin().x <= 0) area.min.x = 0;
    if (_uiTransform->AnchorMax().x >= 1) area.max.x = _screenSize.x;
    for (const Touch& touch : _input->Touches()) {
        const bool isInside = area.Contains(touch.position);
        const bool rests = touch.phase == TouchPhase::Moved || touch.phase == TouchPhase::Stationary;
        const bool isNew = touch.phase == TouchPhase::Began || (rests && _hasJustAppeared);
        if (isNew && isInside && _touchId == NoTouch && _isInteractible) {
            if (IsTouchValid(touch)) Take(touch);
        } else if (touch.id == _touchId) {
            ProcessTouch(touch);
        }
    }
    _hasJustAppeared = false;
}

bool StickControl::IsTouchValid(const Touch& touch) const {
    return std::ranges::none_of(_ignoreTouchRects,
                                [&](const Ref<Rect>& rect) { return rect && rect->Contains(touch.position); });
}

void StickControl::Take(const Touch& touch) {
    _touchId = touch.id;
    _previousTouch = touch.position;
    const Box2D area = Area();
    _touchOrigin = _isFixed ? area.min + area.Size() * Rect::Of(*_socle).AnchorMin() : touch.position;
}

void StickControl::ProcessTouch(const Touch& touch) {
    switch (touch.phase) {
        case TouchPhase::Ended:
        case TouchPhase::Cancelled:
            Release();
            break;
        case TouchPhase::Moved:
            ControlValue = _slideMode ? GetSlideValue(touch) : GetRelativeStickControlValue(touch);
            break;
        case TouchPhase::Stationary:
            ControlValue = _slideMode ? Vector2(0) : GetRelativeStickControlValue(touch);
            break;
        case TouchPhase::Began:
            break;
    }
}

Vector2 StickControl::GetStickTravel(const Touch& touch) const {
    return touch.position - _touchOrigin;
}

/// A sensitive stick does more near its middle, a calm one less; at the usual setting it is even. Its ends stay the
/// same.
static float BySensitivity(float deflection, float sensitivity) {
    constexpr float Usual = 0.5f, Spread = 1.5f;
    const float exponent = std::exp2((Usual - sensitivity) * Spread);
    return std::copysign(std::pow(std::min(std::abs(deflection), 1.0f), exponent), deflection);
}

/// Each axis has its own end, so a finger in the corner pushes both to theirs.
Vector2 StickControl::GetRelativeStickControlValue(const Touch& touch) const {
    const Vector2 travel = GetStickTravel(touch);
    const Vector2 most = _absoluteMaxStickTravel * Vector2(1, _yToXRatio);
    if (most.x <= 0 || most.y <= 0 || Length(travel) < _deadZone) return Vector2(0);
    return {BySensitivity(travel.x / most.x, _sensivity.x), BySensitivity(travel.y / most.y, _sensivity.y)};
}

// ---- slide mode ----

Vector2 StickControl::GetSlideValue(const Touch& touch) {
    Vector2 movement;
    if (IsNativeTouch) {
        if (touch.sinceLastChange == 0) return Vector2(0);
        movement = touch.movement * (Time::Delta() / touch.sinceLastChange);
    } else {
        movement = SimpleTouchRead(touch);
    }
    return movement * _sensivity * CalculateInputSmoothingModifier(Length(movement));
}

/// As on a screen of a common width.
Vector2 StickControl::SimpleTouchRead(const Touch& touch) {
    constexpr float CommonWidth = 1024;
    const Vector2 movement = (touch.position - _previousTouch) * (CommonWidth / _screenSize.x);
    _previousTouch = touch.position;
    return movement;
}

/// The more suddenly the speed changes, the less of the change comes through at first.
float StickControl::CalculateInputSmoothingModifier(float currentInputMagnitude) {
    if (currentInputMagnitude == 0) {
        _previousSlideMagnitude = 0;
        return 1;
    }
    const float previous = _previousSlideMagnitude == 0 ? 0.01f : _previousSlideMagnitude;
    const float change = currentInputMagnitude - previous;
    const float smoothed = previous + change / (1 + _slideSmoothing * std::fabs(change) / previous);
    _previousSlideMagnitude = currentInputMagnitude;
    return smoothed / currentInputMagnitude;
}

// ---- what is seen ----

/// The knob stays in an ellipse, also where the value has reached the corner.
void StickControl::DrawStick() {
    _isTouching = _isVisible && _touchId != NoTouch && !_slideMode;
    const bool showsBase = _isTouching || (_isFixed && _fixedSockleAlwaysVisible && !_slideMode);
    SceneObjectUtils::SetActiveFast(_stick.Get(), _isTouching);
    SceneObjectUtils::SetActiveFast(_socle.Get(), showsBase);
    if (showsBase && !_isTouching) Rect::Of(*_socle).SetAnchoredPosition(Vector2(0));  // where the next finger begins
    const Touch* touch = _isTouching ? _input->FindTouch(_touchId) : nullptr;
    if (!touch) return;

    const float canvasScaleFactor = _canvas ? 1 / _canvas->PixelsPerUnit() : 1;
    const Vector2 shape(1, _yToXRatio);
    const Vector2 knob =
        ClampLength(GetStickTravel(*touch) / shape, _absoluteMaxStickTravel) * shape * canvasScaleFactor;

    // From the area's middle; the two may hang on another point of it.
    const Box2D area = Area();
    const Vector2 origin = ((_touchOrigin - area.min) / area.Size() - Vector2(0.5f)) * _uiTransform->Size();
    const auto place = [&](SceneObject& object, Vector2 at) {
        Rect& rect = Rect::Of(object);
        rect.SetAnchoredPosition(at - (rect.AnchorMin() - Vector2(0.5f)) * _uiTransform->Size());
    };
    place(*_socle, origin);
    place(*_stick, origin + knob);
}

}  // namespace Corvane::Falvora::UI
