#pragma once

#include "battle/Marker.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/battle/awareness/DistanceLabel.h"
#include "ui/battle/awareness/HudPointer.h"

namespace Corvane::Falvora::UI {

/// Stands over a `Marker` while that is in sight, and beyond that points at one that leads the way.
class UiMarker : public HudPointer {
public:
    using Base = HudPointer;
    static void Describe(Type<UiMarker>& type) { type.Fields<&UiMarker::_distanceText>(); }

    void Setup(Battle::Marker& marker) { _marker = &marker; }
    Battle::Marker* Marker() const { return _marker.Get(); }

    void Show(const HudPlace& place) {
        MoveTo(place);
        SetDistance(place.distance);
        _canvasGroup->SetAlpha(place.isOnScreen || _marker->LeadsTheWay ? 1 : 0);
    }
    void SetDistance(float distance) { _distanceText->Show(distance); }
    float Importance() const override { return _marker && _marker->LeadsTheWay ? 6e5f : -1e6f; }

private:
    Ref<DistanceLabel> _distanceText;
    Ref<Battle::Marker> _marker;
};

}  // namespace Corvane::Falvora::UI
