#pragma once

#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora {
inline namespace Effects {
class PlayerCamera;
}  // namespace Effects
inline namespace Battle {
class Marker;
}  // namespace Battle
inline namespace UI {
class UiMarker;
}  // namespace UI
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Keeps a sign on every `Marker` of the scene.
class MarkersPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<MarkersPanel>& type);
    void Init(PlayerCamera& cameraManager) { _cameraManager = &cameraManager; }

    /// Makes all signs anew.
    void UpdateMarkers();
    void AddMarker(Marker& marker);

    void OnStart() override;
    void OnLateFrame() override;

private:
    Ref<UiMarker> mMarkerReference;
    Ref<Rect> mMarkersPanel;  // signs for what is out of sight stand along its edge
    std::vector<Ref<UiMarker>> _markers;
    PlayerCamera* _cameraManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
