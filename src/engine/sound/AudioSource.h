#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundOutput.h"

namespace Kite {

/// A voice on a scene object: it sounds from where the object is, and stops when
/// the object is switched off.
class AudioSource : public Component, public SoundVoice {
public:
    bool playsOnEnable = false;

    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;
    static void Describe(Type<AudioSource>& type);

private:
    bool _isPlaced = false;
};

/// The ears, usually on the camera. The one that was enabled last hears.
class AudioListener : public Component {
public:
    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override;
    static void Describe(Type<AudioListener>& type);

private:
    SoundOutput* _output = nullptr;
    bool _isPlaced = false;
};

}  // namespace Kite
