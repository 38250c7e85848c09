#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::UI {

/// Where a hint's bubble stands: Top is above what it explains and Bottom below. Left and Right name the bubble's own
/// edge that lies there, so Left stands to the right.
enum class HintPosition {
    BottomLeft = 0,
    BottomRight = 1,
    LeftBottom = 2,
    LeftTop = 3,
    RightBottom = 4,
    RightTop = 5,
    TopLeft = 6,
    TopRight = 7,
    Bottom = 8,
    Top = 9,
    Right = 10,
    Left = 11
};

}  // namespace Corvane::Falvora::UI
