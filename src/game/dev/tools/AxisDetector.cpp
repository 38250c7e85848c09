#include "game/dev/tools/AxisDetector.h"

#include "engine/base/Text.h"

namespace Corvane::Falvora {

void AxisDetector::Describe(Type<AxisDetector>& type) {
    type.Fields<&AxisDetector::_filler, &AxisDetector::_label, &AxisDetector::_orientation>();
}

void AxisDetector::SetValue(float val) {
    if (_label) _label->SetText(FixedText(val, 3));
    const float end = 0.5f + 0.5f * std::clamp(val, -1.0f, 1.0f);
    const int axis = _orientation == Orientation::Horizontal ? 0 : 1;
    Rect& bar = _filler->GetRect();
    Vector2 min = bar.AnchorMin(), max = bar.AnchorMax();
    min[axis] = std::min(0.5f, end);
    max[axis] = std::max(0.5f, end);
    bar.SetAnchors(min, max);
}

}  // namespace Corvane::Falvora
