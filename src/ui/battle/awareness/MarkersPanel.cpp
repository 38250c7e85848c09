#include "ui/battle/awareness/MarkersPanel.h"

#include "engine/scene/World.h"
#include "engine/ui/Rect.h"
#include "ui/battle/awareness/UiMarker.h"

namespace Corvane::Falvora::UI {

void MarkersPanel::Describe(Type<MarkersPanel>& type) {
    using Self = MarkersPanel;
    type.Fields<&Self::mMarkerReference, &Self::mMarkersPanel>();
}

void MarkersPanel::OnStart() {
    UpdateMarkers();
    Marker::OnMarkersListChanged().Subscribe(this, &MarkersPanel::UpdateMarkers);
}

void MarkersPanel::UpdateMarkers() {
    for (auto& sign : _markers) sign->Object().Destroy();
    _markers.clear();
    for (const auto& marker : Marker::Markers()) AddMarker(*marker);
}

void MarkersPanel::AddMarker(Marker& marker) {
    auto& sign = GetWorld().Instantiate<UiMarker>(mMarkerReference->Object(), {.parent = &mMarkersPanel->Object()});
    sign.Setup(marker);
    _markers.push_back(&sign);
}

void MarkersPanel::OnLateFrame() {
    const HudProjection projection(*_cameraManager, *this, HudProjection::Middle::WholePixel);
    for (auto& sign : _markers) {
        const Marker* marker = sign->Marker();
        sign->Object().SetActive(marker && marker->Object().IsActive());
        if (!sign->Object().IsActiveSelf()) continue;
        sign->Show(projection.Place(marker->Object().Position(), sign->Width(), mMarkersPanel->Size()));
    }
}

}  // namespace Corvane::Falvora::UI
