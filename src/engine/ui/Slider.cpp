#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"

namespace Kite {

void Slider::Describe(Type<Slider>& type) {
    type.Fields<&Slider::_min, &Slider::_max, &Slider::_value>();
    type.Field<&Slider::_isWhole>("whole");
    type.Field<&Slider::_isVertical>("vertical");
    type.Fields<&Slider::_fill, &Slider::_handle, &Slider::_changed>();
}

void Slider::OnEnable() {
    Base::OnEnable();
    Show();
}

float Slider::Allowed(float value) const {
    if (!std::isfinite(value)) return _min;
    return std::clamp(_isWhole ? std::round(value) : value, std::min(_min, _max), std::max(_min, _max));
}

float Slider::NormalizedValue() const {
    return _max == _min ? 0 : (_value - _min) / (_max - _min);
}

void Slider::SetValueSilently(float value) {
    _value = Allowed(value);
    Show();
}

void Slider::SetValue(float value) {
    value = Allowed(value);
    if (value == _value) return;
    SetValueSilently(value);
    Ref<Slider> self(this);
    if (_changed) _changed(NumberText(value));
    if (!self.IsDestroyed()) OnValueChanged(value);
}

void Slider::SetRange(float min, float max) {
    _min = min;
    _max = max;
    SetValue(_value);
    Show();
}

void Slider::Show() {
    int axis = _isVertical ? 1 : 0;
    float share = NormalizedValue();
    if (_fill) {
        Vector2 max = _fill->AnchorMax();
        max[axis] = share;
        _fill->SetAnchors(_fill->AnchorMin(), max);
    }
    if (_handle) {
        Vector2 min = _handle->AnchorMin(), max = _handle->AnchorMax();
        min[axis] = max[axis] = share;
        _handle->SetAnchors(min, max);
    }
}

void Slider::Follow(const PointerEvent& event) {
    // The way of the handle: what it hangs on, or else the whole slider.
    const Rect* track = _handle ? _handle->ParentRect() : &Rect::Of(Object());
    auto point = track ? track->ToLocal(event.position) : std::nullopt;
    if (!point) return;
    int axis = _isVertical ? 1 : 0;
    Box2D box = track->LocalBox();
    float length = box.Size()[axis];
    if (length <= 0) return;
    float share = std::clamp(((*point)[axis] - box.min[axis]) / length, 0.0f, 1.0f);
    SetValue(_min + (_max - _min) * share);
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Base::OnPointerDown(event);
    if (IsInteractable()) Follow(event);
}

void Slider::OnDrag(const PointerEvent& event) {
    if (IsInteractable()) Follow(event);
}

}  // namespace Kite
