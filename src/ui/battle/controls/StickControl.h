#pragma once

#include <vector>

#include "core/Namespaces.h"
#include "engine/ui/Box2D.h"

namespace Corvane::Falvora::UI {

/// A stick on the screen. One finger at a time holds it, if it goes down within the rectangle of the stick's object or
/// rests there already when the stick appears, as after a death. The value is how far the finger is from where it was
/// then; in slide mode it is how fast it moves.
class StickControl : public Component {
public:
    static void Describe(Type<StickControl>& type);

    /// -1 to 1 each, right and up; without bounds in slide mode.
    Vector2 ControlValue{0};
    /// A finger holds the stick, and it is drawn.
    bool IsTouching() const { return _isTouching; }
    /// Slide mode takes the movement that the touch screen itself reports.
    bool IsNativeTouch = false;

    /// The stick begins in the middle of its base, wherever the finger goes down; from the next finger on.
    void SetFixedStick(bool isFixed) { _isFixed = isFixed; }
    void SetStickVisible(bool isVisible) { _isVisible = isVisible; }
    void SetSlideMode(bool slideMode) { _slideMode = slideMode; }
    /// Off: it takes no new finger. One that holds it goes on.
    void SetInteractible(bool interactible) { _isInteractible = interactible; }
    /// To the other side of the screen.
    void ReflectByY();

    void OnCreate() override;
    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    static constexpr int NoTouch = -1;

    void MeasureScreen();
    Box2D Area() const;
    void HandleTouches();
    bool IsTouchValid(const Touch& touch) const;
    void Take(const Touch& touch);
    void ProcessTouch(const Touch& touch);
    Vector2 GetRelativeStickControlValue(const Touch& touch) const;
    Vector2 GetSlideValue(const Touch& touch);
    Vector2 SimpleTouchRead(const Touch& touch);
    float CalculateInputSmoothingModifier(float currentInputMagnitude);
    Vector2 GetStickTravel(const Touch& touch) const;
    void DrawStick();
    void Release();

    // authored
    Ref<SceneObject> _stick, _socle;  // the knob and its base
    bool _slideMode = false;
    bool _fixedSockleAlwaysVisible = false;
    float _deadZone = 0;                       // pixels
    float _screenHeightRelativeMaxTravel = 0;  // of the finger, as a share of the screen's height
    float _yToXRatio = 1;
    float _slideSmoothing = 0;
    std::vector<Ref<Rect>> _ignoreTouchRects;  // fingers that go down there belong to others

    Input* _input = nullptr;
    Rect* _uiTransform = nullptr;
    const Canvas* _canvas = nullptr;
    Vector2 _screenSize{0};
    float _absoluteMaxStickTravel = 0;  // pixels
    Vector2 _sensivity{1};

    bool _isFixed = false, _isVisible = true, _isInteractible = true, _isTouching = false;
    bool _hasJustAppeared = false;
    int _touchId = NoTouch;
    Vector2 _touchOrigin{0}, _previousTouch{0};  // pixels
    float _previousSlideMagnitude = 0;
};

}  // namespace Corvane::Falvora::UI
