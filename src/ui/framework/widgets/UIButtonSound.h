#pragma once

#include "core/Namespaces.h"
#include "engine/sound/SoundOutput.h"

namespace Corvane::Falvora::UI {

/// Lets the button or toggle on its object be heard, also when it closes the panel on which it stands.
class UIButtonSound : public Component {
public:
    static void Describe(Type<UIButtonSound>& type);

    void OnCreate() override;

private:
    void Play();

    std::shared_ptr<SoundClip> _audioClip;
    float _volume = 1;
    SoundVoice _voice;
};

/// Two looks of a button or a page's dot, of which one is shown.
class UIButtonSelection : public Component {
public:
    static void Describe(Type<UIButtonSelection>& type);

    void Select(bool value);

private:
    Ref<SceneObject> _highlightedObject, _normalObject;
};

}  // namespace Corvane::Falvora::UI
