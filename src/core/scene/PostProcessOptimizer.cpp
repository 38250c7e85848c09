#include "core/scene/PostProcessOptimizer.h"

#include <vector>

#include "core/settings/GraphicSettings.h"

namespace Corvane::Falvora::Utilities {

static std::vector<PostProcessOptimizer*> LivePostProcessOptimizers;

void PostProcessOptimizer::Describe(Type<PostProcessOptimizer>& type) {
    type.Fields<&PostProcessOptimizer::whenEnabled>();
}

void PostProcessOptimizer::OnCreate() {
    LivePostProcessOptimizers.push_back(this);
}

void PostProcessOptimizer::OnDestroy() {
    std::erase(LivePostProcessOptimizers, this);
}

void PostProcessOptimizer::ApplySettings() {
    bool isPostProcessingOn = GraphicSettings::GetSettingValue(GraphicSettingsType::PostProcessing) == 1;
    Object().SetActive(isPostProcessingOn == whenEnabled);
}

void PostProcessOptimizer::ApplyAllSettings() {
    auto optimizers = LivePostProcessOptimizers;  // showing an object may create others
    for (PostProcessOptimizer* optimizer : optimizers) optimizer->ApplySettings();
}

}  // namespace Corvane::Falvora::Utilities
