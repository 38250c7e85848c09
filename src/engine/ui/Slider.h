#pragma once

#include "engine/ui/Control.h"

namespace Kite {

/// A value between two ends, set by dragging or by code. The fill reaches from the
/// start to the value, the handle stands at it; either may be missing.
class Slider : public Control, public IPointerDrag {
public:
    using Base = Control;
    static void Describe(Type<Slider>& type);

    /// At once, and only on a real change.
    Event<float> OnValueChanged;

    float Value() const { return _value; }
    /// Takes it into the range.
    void SetValue(float value);
    void SetValueSilently(float value);
    float Max() const { return _max; }
    void SetRange(float min, float max);
    float NormalizedValue() const;

    void OnPointerDown(const PointerEvent& event) override;
    void OnDragBegin(const PointerEvent&) override {}
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override {}
    void OnEnable() override;

private:
    float Allowed(float value) const;
    void Follow(const PointerEvent& event);
    void Show();

    float _min = 0, _max = 1, _value = 0;
    bool _isWhole = false;
    bool _isVertical = false;
    Ref<Rect> _fill, _handle;
    Operation _changed;
};

}  // namespace Kite
