#pragma once

#include <vector>

#include "core/Namespaces.h"
#include "engine/base/Math.h"
#include "ui/framework/popups/HintPosition.h"

namespace Corvane::Falvora::UI {

/// How a hint's bubble and its pointer stand beside what they explain: places in rectangles, as those of Rect.
struct HintPreset {
    static void Describe(Type<HintPreset>& type);

    HintPosition type = HintPosition::BottomLeft;
    Vector2 Pivot{0}, AnchorMin{0}, AnchorMax{0}, AnchoredPosition{0};  // of the bubble, around the explained
    float TriangleRotation = 0;                                         // degrees
    Vector2 TriangleAnchorMin{0}, TriangleAnchorMax{0}, TriangleAnchoredPosition{0};  // in the bubble
};

class HintPresets {
public:
    static constexpr const char* RESOURCES_PATH = "HintPresets";
    static void Describe(Type<HintPresets>& type) { type.Fields<&HintPresets::_presets>(); }

    static const HintPresets& Instance();

    const HintPreset& GetPresetByPosition(HintPosition position) const;

private:
    std::vector<HintPreset> _presets;
    HintPreset _defaultPreset;
};

}  // namespace Corvane::Falvora::UI
