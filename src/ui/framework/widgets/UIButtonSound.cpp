#include "ui/framework/widgets/UIButtonSound.h"

#include "engine/sound/SoundClip.h"
#include "engine/ui/Control.h"
#include "engine/ui/Toggle.h"

namespace Corvane::Falvora::UI {

void UIButtonSound::Describe(Type<UIButtonSound>& type) {
    type.Fields<&UIButtonSound::_audioClip, &UIButtonSound::_volume>();
}

void UIButtonSound::OnCreate() {
    _voice.Connect(GetWorld().Part<SoundOutput>());
    _voice.group = NameId("UI");
    if (auto* button = Get<Button>()) button->OnClick.Subscribe(this, &UIButtonSound::Play);
    if (auto* toggle = Get<Toggle>()) toggle->OnValueChanged.Subscribe({this, [this](bool) { Play(); }});
}

void UIButtonSound::Play() {
    if (_audioClip) _voice.PlayOnce(_audioClip, _volume);
}

void UIButtonSelection::Describe(Type<UIButtonSelection>& type) {
    type.Fields<&UIButtonSelection::_highlightedObject, &UIButtonSelection::_normalObject>();
    type.Operations<&UIButtonSelection::Select>();
}

void UIButtonSelection::Select(bool value) {
    _highlightedObject->SetActive(value);
    _normalObject->SetActive(!value);
}

}  // namespace Corvane::Falvora::UI
