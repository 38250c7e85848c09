#pragma once

#include "engine/sound/SoundMixer.h"
#include "presentation/sound/SoundSettingType.h"

namespace Corvane::Falvora::UI {

class UISettingsSlider;

/// The tab of the volumes; each is heard at once.
class UISettingsSounds : public Component {
public:
    static void Describe(Type<UISettingsSounds>& type);
    void Init(SoundMixer& mixer) { _mixer = &mixer; }

    void OnVolumeChanged(float value) { Change(SoundSettingType::Volume, value); }
    void OnMusicChanged(float value) { Change(SoundSettingType::Music, value); }
    void OnEffectsChanged(float value) { Change(SoundSettingType::Effects, value); }
    void OnUIChanged(float value) { Change(SoundSettingType::UI, value); }
    void OnVoiceChanged(float value) { Change(SoundSettingType::Voice, value); }

    void OnStart() override;

private:
    void Bind(UISettingsSlider& slider, SoundSettingType type, void (UISettingsSounds::*handler)(float));
    void Change(SoundSettingType type, float value);

    Ref<UISettingsSlider> _volume, _music, _effects, _ui, _voice;
    SoundMixer* _mixer = nullptr;
};

}  // namespace Corvane::Falvora::UI
