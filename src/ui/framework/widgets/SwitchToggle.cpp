#include "ui/framework/widgets/SwitchToggle.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void SwitchToggle::Describe(Type<SwitchToggle>& type) {
    using Self = SwitchToggle;
    type.Fields<&Self::_background, &Self::_onSprite, &Self::_offSprite, &Self::_inactiveColor, &Self::_anchorMinMaxOff,
                &Self::_anchorMinMaxOn, &Self::_label, &Self::_handler, &Self::_handlerImage, &Self::_isOn,
                &Self::_onValueChanged>();
}

void SwitchToggle::OnStart() {
    _lastIsOnValue = _isOn;
    UpdateView();
}

void SwitchToggle::OnFrame() {
    if (_isOn == _lastIsOnValue) return;
    _lastIsOnValue = _isOn;
    UpdateView();
    _onValueChanged();
    OnValueChanged();
}

void SwitchToggle::UpdateView() {
    Vector2 place = _isOn ? _anchorMinMaxOn : _anchorMinMaxOff;
    _handler->SetAnchors({place.x, _handler->AnchorMin().y}, {place.y, _handler->AnchorMax().y});
    if (_isInteractable) _handlerImage->SetSprite(_isOn ? _onSprite : _offSprite);
}

void SwitchToggle::EnableToggle(bool isEnabled) {
    _isInteractable = isEnabled;
    Color color = isEnabled ? Color{1, 1, 1, 1} : _inactiveColor;
    _label->SetColor(color);
    _background->SetColor(color);
    _handlerImage->SetColor(color);
    UpdateView();
}

void SwitchToggle::OnPointerClick(const PointerEvent&) {
    if (_isInteractable) _isOn = !_isOn;
}

/// A swipe across the switch sets it to the side on which the finger leaves it, wherever along its height it began.
void SwitchToggle::OnPointerLeave(const PointerEvent& event) {
    const Rect& rect = *Get<Rect>();
    if (!_isInteractable || rect.Contains(event.position)) return;  // lifted on it: that was a tap
    auto corners = rect.WorldCorners();
    Vector2 center = rect.ScreenCenter();
    float width = corners[2].x - corners[0].x, height = corners[1].y - corners[0].y;
    Vector2 start = event.pressPosition;
    if (std::abs(start.y - center.y) >= height / 2) return;
    if (start.x < center.x + width / 2 && event.position.x > center.x) {
        _isOn = true;
    } else if (start.x > center.x - width / 2 && event.position.x < center.x) {
        _isOn = false;
    }
}

}  // namespace Corvane::Falvora::UI
