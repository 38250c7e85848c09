#pragma once

#include <string>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Sound {

/// The sliders of the sound settings; each is a parameter of the mixer with the same name.
enum class SoundSettingType { Volume, Music, UI, Voice, Effects };

namespace SoundSettingTypeMethods {

inline constexpr const char* SETTINGS_PREFIX = "SoundSettings_";
inline constexpr float SOUND_DEPTH = -60;  // decibels at the slider's lower end

std::string GetSettingId(SoundSettingType type);
float GetDefaultValue(SoundSettingType type);
/// 0 to 1, in hundredths.
float GetSettingValue(SoundSettingType type);
void SaveSettingValue(SoundSettingType type, float value);
void ChangeSettingValue(SoundSettingType type, SoundMixer& mixer, float value);
/// Makes the kept value heard.
void ApplySoundSettings(SoundSettingType type, SoundMixer& mixer);

}  // namespace SoundSettingTypeMethods
}  // namespace Corvane::Falvora::Sound
