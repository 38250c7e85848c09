#pragma once

#include "ui/battle/instruments/ScalePanel.h"

namespace Corvane::Falvora::UI {

/// Kilometres an hour.
class SpeedPanel : public ScalePanel {
public:
    using Base = ScalePanel;
    static constexpr float SpeedMax = 1500;

    SpeedPanel() : ScalePanel(SpeedMax) {}

protected:
    void Follow(Unit& player) override {
        const FlightParameters& flight = *player.Data()->Flight();
        ShowValue(int(flight.SpeedModulo * FlightParameters::SPEED_TO_MPS), flight.SpeedModulo <= flight.SpeedLow());
    }
};

}  // namespace Corvane::Falvora::UI
