#pragma once

#include <optional>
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

/// Grows with every change, for who needs one in every frame and keeps it.
inline int Version = 0;

std::string GetSettingId(ControlSettingType type);
float GetDefaultValue(ControlSettingType type);
float GetSettingValue(ControlSettingType type);
/// All but the two sensitivities are whole numbers, cut off towards zero.
void SaveSettingValue(ControlSettingType type, float value);
/// Counts in the place of the player's own value, which stays stored, until it is replaced by none, a value is saved or
/// the game ends. Returns the one that it replaces.
std::optional<float> Override(ControlSettingType type, std::optional<float> value);

}  // namespace ControlSettings
}  // namespace Corvane::Falvora
