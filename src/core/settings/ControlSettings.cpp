#include "core/settings/ControlSettings.h"

#include <map>
#include <utility>

#include "core/Namespaces.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::ControlSettings {

namespace {

struct Overrides {
    std::map<ControlSettingType, std::optional<float>> values;
};

}  // namespace

static bool IsFraction(ControlSettingType type) {
    return type == ControlSettingType::Sensivity || type == ControlSettingType::GyroSensivity;
}

std::string GetSettingId(ControlSettingType type) {
    return SETTINGS_PREFIX + EnumToText(type);
}

float GetDefaultValue(ControlSettingType type) {
    switch (type) {
        case ControlSettingType::ControlType:
        case ControlSettingType::InverseAxisX:
        case ControlSettingType::InverseAxisY:
        case ControlSettingType::RightSideControl:
        case ControlSettingType::GyroControl:
            return 0;
        case ControlSettingType::Autoshooting:
        case ControlSettingType::FixedStick:
        case ControlSettingType::VisibleStick:
        case ControlSettingType::GyroCombineWithSticks:
            return 1;
        case ControlSettingType::Sensivity:
        case ControlSettingType::GyroSensivity:
            return 0.5f;
        case ControlSettingType::FlipManeuver:
            return DefaultFlipManeuver ? 1 : 0;
        case ControlSettingType::Throlette:
            return 2;
    }
    Log::Error("Cant find setting type! " + EnumToText(type));
    return 0;
}

float GetSettingValue(ControlSettingType type) {
    if (const auto value = World::Own<Overrides>().values[type]) return *value;
    Preferences& preferences = World::Need<Preferences>();
    std::string id = GetSettingId(type);
    float defaultValue = GetDefaultValue(type);
    return IsFraction(type) ? preferences.GetFloat(id, defaultValue) : float(preferences.GetInt(id, int(defaultValue)));
}

void SaveSettingValue(ControlSettingType type, float value) {
    Preferences& preferences = World::Need<Preferences>();
    if (IsFraction(type)) {
        preferences.SetFloat(GetSettingId(type), value);
    } else {
        preferences.SetInt(GetSettingId(type), int(value));
    }
    Override(type, std::nullopt);
}

std::optional<float> Override(ControlSettingType type, std::optional<float> value) {
    Version++;
    return std::exchange(World::Own<Overrides>().values[type], value);
}

}  // namespace Corvane::Falvora::ControlSettings
