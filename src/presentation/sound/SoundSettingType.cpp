/*
 * Keeps the sound sliders in the preferences and turns them into decibels for the mixer. Values
 * are stored as given and rounded when read, and ApplySoundSettings works from the stored value.
 */
#include "presentation/sound/SoundSettingType.h"

#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"
#include "engine/sound/SoundMixer.h"

namespace Corvane::Falvora::Sound::SoundSettingTypeMethods {

static bool IsKnown(SoundSettingType type) {
    // A new slider must stand between Volume and Effects in the enum, or it counts as unknown.
    if (type >= SoundSettingType::Volume && type <= SoundSettingType::Effects) return true;
    Log::Error("Cant find setting type! " + EnumToText(type));
    return false;
}

std::string GetSettingId(SoundSettingType type) {
    return IsKnown(type) ? SETTINGS_PREFIX + EnumToText(type) : "";
}

float GetDefaultValue(SoundSettingType type) {
    if (!IsKnown(type)) return 0;
    if (type == SoundSettingType::Music) return 0.75f;
    return type == SoundSettingType::UI ? 0.8f : 1.0f;
}

float GetSettingValue(SoundSettingType type) {
    float value = World::Need<Preferences>().GetFloat(GetSettingId(type), GetDefaultValue(type));
    // 0.754 becomes 0.75.
    return RoundHalfToEven(value * 100) / 100;
}

void SaveSettingValue(SoundSettingType type, float value) {
    World::Need<Preferences>().SetFloat(GetSettingId(type), value);
}

void ChangeSettingValue(SoundSettingType type, SoundMixer& mixer, float value) {
    // Must come first, because ApplySoundSettings reads the value back from the preferences.
    SaveSettingValue(type, value);
    ApplySoundSettings(type, mixer);
}

void ApplySoundSettings(SoundSettingType type, SoundMixer& mixer) {
    constexpr float NearlySilent = 0.01f, FurtherDepth = -20;
    float value = GetSettingValue(type);
    float decibels = (1 - value) * SOUND_DEPTH;
    // 0.75 gives -15 dB and 0.02 gives -58.8 dB; from 0.01 down another 20 dB are taken off, so 0
    // gives -80 dB.
    if (value <= NearlySilent) decibels += FurtherDepth;
    mixer.SetParameter(EnumToText(type), decibels);
}

}  // namespace Corvane::Falvora::Sound::SoundSettingTypeMethods
