#pragma once

#include "ui/battle/instruments/ScalePanel.h"

namespace Corvane::Falvora::UI {

/// Metres above the ground, and high up above the sea.
class AltitudePanel : public ScalePanel {
public:
    using Base = ScalePanel;
    static constexpr float RadioMax = 1500;  // as far as the ground is measured

    AltitudePanel() : ScalePanel(RadioMax) {}

protected:
    void Follow(Unit& player) override {
        const FlightParameters& flight = *player.Data()->Flight();
        const float metres = std::trunc(flight.RadioAltitude > RadioMax ? flight.Altitude : flight.RadioAltitude);
        ShowValue(int(metres), metres <= FlightParameters::ALTITUDE_WARNING);
    }
};

}  // namespace Corvane::Falvora::UI
