#pragma once

#include <string>

namespace Corvane::Falvora {

enum class ControlSettingType {
    ControlType,  // 0: assisted flight, else direct control
    Autoshooting,
    FixedStick,
    VisibleStick,
    InverseAxisX,
    InverseAxisY,
    Sensivity,
    FlipManeuver,
    Throlette,
    RightSideControl,
    GyroControl,
    GyroSensivity,
    GyroCombineWithSticks
};

/// How the player steers, kept on the device.
namespace ControlSettings {

inline constexpr const char* SETTINGS_PREFIX = "ControlSettings_";

/// The server's configuration has the last word on it.
inline bool DefaultFlipManeuver = true;

/// Grows with every saved value, for who needs one in every frame and keeps it.
inline int Version = 0;

std::string GetSettingId(ControlSettingType type);
float GetDefaultValue(ControlSettingType type);
float GetSettingValue(ControlSettingType type);
/// All but the two sensitivities are whole numbers, cut off towards zero.
void SaveSettingValue(ControlSettingType type, float value);

}  // namespace ControlSettings
}  // namespace Corvane::Falvora
