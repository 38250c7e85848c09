/*
 * Shows its object if the post-processing setting agrees with whenEnabled, at start and again when
 * ApplyAllSettings runs. A list kept by the World holds the optimizers from OnCreate to OnDestroy.
 */
#include "core/scene/PostProcessOptimizer.h"

#include <vector>

#include "core/settings/GraphicSettings.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Utilities {

namespace {

struct LivePostProcessOptimizers {
    std::vector<Ref<PostProcessOptimizer>> Optimizers;
};

}  // namespace

void PostProcessOptimizer::Describe(Type<PostProcessOptimizer>& type) {
    type.Fields<&PostProcessOptimizer::whenEnabled>();
}

void PostProcessOptimizer::OnCreate() {
    World::Own<LivePostProcessOptimizers>().Optimizers.push_back(this);
}

// Hiding the object doesn't take it off the list, so a later ApplyAllSettings can show it again.
void PostProcessOptimizer::OnDestroy() {
    std::erase(World::Own<LivePostProcessOptimizers>().Optimizers, Ref(this));
}

void PostProcessOptimizer::ApplySettings() {
    bool isPostProcessingOn = GraphicSettings::GetSettingValue(GraphicSettingsType::PostProcessing) == 1;
    // With whenEnabled false, a setting of 0 compares false to false and shows the object.
    Object().SetActive(isPostProcessingOn == whenEnabled);
}

void PostProcessOptimizer::ApplyAllSettings() {
    auto optimizers = World::Own<LivePostProcessOptimizers>().Optimizers;  // showing an object may create others
    for (const auto& optimizer : optimizers) optimizer->ApplySettings();
}

}  // namespace Corvane::Falvora::Utilities
