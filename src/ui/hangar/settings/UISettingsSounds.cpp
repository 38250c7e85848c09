#include "ui/hangar/settings/UISettingsSounds.h"

#include "ui/hangar/settings/UISettingsSlider.h"

namespace Corvane::Falvora::UI {

void UISettingsSounds::Describe(Type<UISettingsSounds>& type) {
    using Self = UISettingsSounds;
    type.Fields<&Self::_volume, &Self::_music, &Self::_effects, &Self::_ui, &Self::_voice>();
}

void UISettingsSounds::OnStart() {
    Bind(*_volume, SoundSettingType::Volume, &UISettingsSounds::OnVolumeChanged);
    Bind(*_music, SoundSettingType::Music, &UISettingsSounds::OnMusicChanged);
    Bind(*_effects, SoundSettingType::Effects, &UISettingsSounds::OnEffectsChanged);
    Bind(*_ui, SoundSettingType::UI, &UISettingsSounds::OnUIChanged);
    Bind(*_voice, SoundSettingType::Voice, &UISettingsSounds::OnVoiceChanged);
}

void UISettingsSounds::Bind(UISettingsSlider& slider, SoundSettingType type, void (UISettingsSounds::*handler)(float)) {
    slider.SetValue(SoundSettingTypeMethods::GetSettingValue(type));
    slider.OnSettingsChangedEvent.Subscribe(this, handler);
}

void UISettingsSounds::Change(SoundSettingType type, float value) {
    SoundSettingTypeMethods::ChangeSettingValue(type, *_mixer, value);
}

}  // namespace Corvane::Falvora::UI
