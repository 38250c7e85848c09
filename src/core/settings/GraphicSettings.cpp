#include "core/settings/GraphicSettings.h"

#include "core/scene/PostProcessController.h"
#include "core/scene/PostProcessOptimizer.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/graphics/ShaderGlobals.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::GraphicSettings {

std::string GetSettingId(GraphicSettingsType type) {
    return SETTINGS_PREFIX + EnumToText(type);
}

int GetDefaultValue(GraphicSettingsType type) {
    switch (type) {
        case GraphicSettingsType::GraphicsLevel:
        case GraphicSettingsType::ShowFPS:
            return 0;
        case GraphicSettingsType::PostProcessing:
        case GraphicSettingsType::VerticalSync:
        case GraphicSettingsType::HUDColor:
            return 1;
        case GraphicSettingsType::ViewDistance:
            return 80;
    }
    Log::Error("Cant find setting type! " + EnumToText(type));
    return 0;
}

int GetSettingValue(GraphicSettingsType type) {
    return World::Need<Preferences>().GetInt(GetSettingId(type), GetDefaultValue(type));
}

void SaveSettingValue(GraphicSettingsType type, int value) {
    World::Need<Preferences>().SetInt(GetSettingId(type), value);
}

static void ApplyQuality(int level) {
    if (level != Quality::Level()) {
        Quality::SetLevel(level);
        if (level >= 0 && level < Quality::Count) ShaderGlobals::SetMaximumDetail(100 * (level + 1));
    }
    PostProcessController::OnPostProcessChanged();
    PostProcessOptimizer::ApplyAllSettings();
}

static void ApplyViewDistance(int level) {
    constexpr int Percent[] = {50, 80, 100};
    if (level >= 0 && level < Quality::Count) SaveSettingValue(GraphicSettingsType::ViewDistance, Percent[level]);
}

void ApplySetting(GraphicSettingsType type) {
    int level = GetSettingValue(GraphicSettingsType::GraphicsLevel);
    switch (type) {
        case GraphicSettingsType::GraphicsLevel:
        case GraphicSettingsType::PostProcessing:
            return ApplyQuality(level);
        case GraphicSettingsType::VerticalSync:
            World::Current().application.verticalSyncCount = GetSettingValue(type);
            return;
        case GraphicSettingsType::ViewDistance:
            return ApplyViewDistance(level);
        case GraphicSettingsType::ShowFPS:
        case GraphicSettingsType::HUDColor:
            return;  // read where they are used
    }
    Log::Error("Cant find setting type! " + EnumToText(type));
}

}  // namespace Corvane::Falvora::GraphicSettings
