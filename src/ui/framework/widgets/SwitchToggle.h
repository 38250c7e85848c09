#pragma once

#include "core/Namespaces.h"
#include "engine/scene/Template.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Sprite.h"

namespace Corvane::Falvora::UI {

/// An on/off switch for a tap or a swipe. Whoever changes it, it tells so once, in the next frame.
class SwitchToggle : public Component, public IPointerClick, public IPointerLeave {
public:
    static void Describe(Type<SwitchToggle>& type);

    bool IsOn() const { return _isOn; }
    void SetOn(bool isOn) { _isOn = isOn; }
    /// A disabled one is dimmed and stays as it is.
    void EnableToggle(bool isEnabled);

    Event<> OnValueChanged;

    void OnStart() override;
    void OnFrame() override;
    void OnPointerClick(const PointerEvent&) override;
    void OnPointerLeave(const PointerEvent& event) override;

private:
    void UpdateView();

    Ref<Image> _background;
    SpriteRef _onSprite, _offSprite;  // of the handle
    Color _inactiveColor{235 / 255.0f, 245 / 255.0f, 1, 204 / 255.0f};
    Vector2 _anchorMinMaxOff{0.25f, 0.25f}, _anchorMinMaxOn{0.75f, 0.75f};  // of the handle, along the width
    Ref<Text> _label;
    Ref<Rect> _handler;
    Ref<Image> _handlerImage;
    bool _isOn = false;
    Operation _onValueChanged;
    bool _lastIsOnValue = false;
    bool _isInteractable = true;
};

}  // namespace Corvane::Falvora::UI
