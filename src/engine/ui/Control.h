#pragma once

#include <string>

#include "engine/scene/Template.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvents.h"

namespace Kite {

/// Base of what a player operates. Its graphic darkens while it is pressed; all of it
/// fades while it is switched off.
class Control : public Component, public IPointerPress {
public:
    static void Describe(Type<Control>& type);

    /// Its own switch and those of all groups above.
    bool IsInteractable() const;
    void SetInteractable(bool isInteractable);
    bool IsPressed() const { return _isPressed; }

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    Ref<Graphic> _graphic;  // what is shaded; by default the object's own

private:
    void ShowState();

    bool _isInteractable = true;
    bool _isPressed = false;
};

/// Clicks go first to what the template binds, then to those who subscribed, in order:
///
///     <Button click="RespawnMenuPanel.Launch"/>
class Button : public Control, public IPointerClick {
public:
    using Base = Control;
    static void Describe(Type<Button>& type);

    Event<> OnClick;
    /// As if a finger had clicked it; nothing if it isn't interactable.
    void Click();

    void OnPointerClick(const PointerEvent&) override { Click(); }

private:
    Operation _click;
};

}  // namespace Kite
