#pragma once

#include <string>

namespace Corvane::Falvora {

enum class GraphicSettingsType { GraphicsLevel, PostProcessing, VerticalSync, ShowFPS, HUDColor, ViewDistance };

/// The values of `GraphicsLevel`, which are the engine's quality levels.
enum class GraphicsLevelType { Low, Medium, High };

/// How the game looks, kept on the device.
namespace GraphicSettings {

inline constexpr const char* SETTINGS_PREFIX = "GraphicSettings_";

std::string GetSettingId(GraphicSettingsType type);
int GetDefaultValue(GraphicSettingsType type);
int GetSettingValue(GraphicSettingsType type);
/// Only keeps it; `ApplySetting` makes it seen.
void SaveSettingValue(GraphicSettingsType type, int value);
/// `ViewDistance` is worked out anew from the graphics level, whatever the player had chosen.
void ApplySetting(GraphicSettingsType type);

}  // namespace GraphicSettings
}  // namespace Corvane::Falvora
