#pragma once

#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora {
inline namespace Effects {
class PlayerCamera;
}  // namespace Effects
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Base of the panels that show where the aircraft really goes, which isn't always where its nose points.
class FlightPathPanel : public PlayerPanel {
public:
    using Base = PlayerPanel;
    void Init(PlayerCamera& cameraManager) { _cameraManager = &cameraManager; }

    void OnEnable() override { _inertiaPosition.reset(); }

protected:
    /// That place on the canvas, calmed a little. Once a frame.
    Vector2 EaseToFlightPath(const Unit& player);

private:
    PlayerCamera* _cameraManager = nullptr;
    std::optional<Vector2> _inertiaPosition;
    Vector2 _dampVelocity{0};
};

}  // namespace Corvane::Falvora::UI
