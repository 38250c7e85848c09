#pragma once

#include "engine/ui/Rect.h"
#include "ui/battle/instruments/FlightPathPanel.h"

namespace Corvane::Falvora::UI {

/// The mark of the flight path.
class InertialIndicatorPanel : public FlightPathPanel {
public:
    using Base = FlightPathPanel;

protected:
    void Follow(Unit& player) override { Rect::Of(Object()).SetAnchoredPosition(EaseToFlightPath(player)); }
};

}  // namespace Corvane::Falvora::UI
