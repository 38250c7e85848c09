/*
 * Switches a PostProcess on or off by two graphics settings. Each controller stands in a list kept
 * by the World from OnCreate to OnDestroy; it applies the settings itself in OnStart, and
 * OnPostProcessChanged has the listed ones apply them again.
 */
#include "core/scene/PostProcessController.h"

#include "core/settings/GraphicSettings.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Effects {

namespace {
struct LivePostProcessControllers {
    std::vector<Ref<PostProcessController>> Controllers;
};
}  // namespace

void PostProcessController::Describe(Type<PostProcessController>& type) {
    type.Fields<&PostProcessController::seekPostProcessing>();
}

void PostProcessController::OnValidate() {
    if (!seekPostProcessing) seekPostProcessing = Get<PostProcess>();
}

void PostProcessController::OnCreate() {
    World::Own<LivePostProcessControllers>().Controllers.push_back(this);
}

void PostProcessController::OnDestroy() {
    std::erase(World::Own<LivePostProcessControllers>().Controllers, Ref(this));
}

void PostProcessController::OnPostProcessChanged() {
    // This walks the list itself, so ApplySettings must not create or destroy a controller.
    for (const auto& controller : World::Own<LivePostProcessControllers>().Controllers) controller->ApplySettings();
}

void PostProcessController::ApplySettings() {
    using GraphicSettings::GetSettingValue;
    // Both conditions must hold: at a level other than High, a PostProcessing setting of 1 still
    // leaves the effect disabled.
    const bool isHigh = GetSettingValue(GraphicSettingsType::GraphicsLevel) == int(GraphicsLevelType::High);
    if (seekPostProcessing)
        seekPostProcessing->SetEnabled(isHigh && GetSettingValue(GraphicSettingsType::PostProcessing) == 1);
}

}  // namespace Corvane::Falvora::Effects
