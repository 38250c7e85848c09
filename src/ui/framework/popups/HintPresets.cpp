#include "ui/framework/popups/HintPresets.h"

#include <algorithm>

#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::UI {

void HintPreset::Describe(Type<HintPreset>& type) {
    using Self = HintPreset;
    type.Fields<&Self::type, &Self::Pivot, &Self::AnchorMin, &Self::AnchorMax, &Self::AnchoredPosition>();
    type.Fields<&Self::TriangleRotation, &Self::TriangleAnchorMin, &Self::TriangleAnchorMax,
                &Self::TriangleAnchoredPosition>();
}

const HintPresets& HintPresets::Instance() {
    static const auto loaded = World::Current().GetAssets().Load<HintPresets>(RESOURCES_PATH);
    static const HintPresets none;
    return loaded ? *loaded : none;
}

const HintPreset& HintPresets::GetPresetByPosition(HintPosition position) const {
    auto found = std::ranges::find(_presets, position, &HintPreset::type);
    if (found != _presets.end()) return *found;
    Log::Error("Failed to find preset by position " + EnumToText(position) + "! Using default...");
    return _defaultPreset;
}

}  // namespace Corvane::Falvora::UI
