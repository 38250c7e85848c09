#pragma once

#include "ui/battle/awareness/HudPointer.h"

namespace Corvane::Falvora::UI {

/// Shows the way back to who has left the battle area.
class MapCenterTracking : public HudPointer {
public:
    using Base = HudPointer;
};

}  // namespace Corvane::Falvora::UI
