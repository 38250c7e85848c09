/*
 * Projects a point 100 metres along the aircraft's velocity onto the canvas and eases the result
 * from frame to frame. The eased position and its speed are kept between calls, so a second call
 * in one frame would move it twice.
 */
#include "ui/battle/instruments/FlightPathPanel.h"

#include "engine/scene/Time.h"
#include "engine/ui/Rect.h"
#include "ui/battle/awareness/HudProjection.h"

namespace Corvane::Falvora::UI {

Vector2 FlightPathPanel::EaseToFlightPath(const Unit& player) {
    constexpr float Ahead = 100;  // metres
    constexpr float SmoothTime = 0.05f, MaxSpeed = 10000;

    const HudProjection projection(*_cameraManager, *this, HudProjection::Middle::WholePixel);
    const Vector3 path =
        projection.ToCanvas(player.Object().Position() + player.Data()->Flight()->VelocityNormalized() * Ahead);
    HudProjection::ShowIfAhead(Rect::Of(Object()), path);
    const Vector2 target(path);
    // After OnEnable has cleared the position, the target itself is the start, so the marker
    // doesn't slide in from an old place.
    _inertiaPosition =
        SmoothDamp(_inertiaPosition.value_or(target), target, _dampVelocity, SmoothTime, Time::Delta(), MaxSpeed);
    return *_inertiaPosition;
}

}  // namespace Corvane::Falvora::UI
