#include "ui/hangar/HangarPanel.h"

#include "presentation/hangar/HangarCartSlot.h"
#include "ui/framework/UiStateManager.h"
#include "ui/hangar/statistics/AircraftStatsPanel.h"
#include "ui/hangar/statistics/WeaponStatsPanel.h"

namespace Corvane::Falvora::UI {

void HangarPanel::Init(HangarController& hangar, SmoothOrbitCam& camera, HangarCartSystem& cartSystem,
                       PlayerProfile& profile, IProfileManager& profileManager, SlotRequests& slotRequests,
                       ShopViewSettings& viewSettings) {
    _hangar = &hangar;
    _camera = &camera;
    _cartSystem = &cartSystem;
    _profile = &profile;
    _profileManager = &profileManager;
    _slotRequests = &slotRequests;
    _viewSettings = &viewSettings;
}

void HangarPanel::Open(UiPanel panel) {
    if (Shown()) _stateManager->ChangeState(panel);
}

void HangarPanel::ReturnTo(UiPanel panel) {
    if (!Shown()) return;
    _stateManager->InjectHistory(panel, true);
    _stateManager->ChangeState(panel);
}

void HangarPanel::SetupAircraftStats() {
    auto& stats = *_stateManager->GetPanel<AircraftStatsPanel>(UiPanel::AircraftStats);
    stats.SetupPosition(PanelPosition::Left);
    stats.SetDefaultsSetup();
}

void HangarPanel::SetupWeaponStats() {
    auto& stats = *_stateManager->GetPanel<WeaponStatsPanel>(UiPanel::WeaponStats);
    stats.SetupPosition(PanelPosition::Left);
    stats.UpdateByWeapon();
}

void HangarPanel::LookAtAircraft() {
    _cartSystem->SetCartsHidden(false);
    _camera->target = _hangar->DefaultCameraLookPoint();
}

void HangarPanel::LookAtSelectedCart() {
    auto carts = _cartSystem->GetCartWithSlot(SelectedSlotId());
    if (carts.empty()) return;
    if (SceneObject* point = carts.front()->WeaponTransform()) _camera->target = point;
}

Aircraft& HangarPanel::ShownAircraft() const {
    if (!_hangar->SelectedAircraft) throw InvalidOperationError("There is no aircraft in the hangar");
    return *_hangar->SelectedAircraft;
}

}  // namespace Corvane::Falvora::UI
