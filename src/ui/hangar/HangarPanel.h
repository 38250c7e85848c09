#pragma once

#include "data/profile/PlayerProfile.h"
#include "data/shop/ShopPurchaseData.h"
#include "presentation/hangar/HangarCartSystem.h"
#include "presentation/hangar/HangarController.h"
#include "presentation/hangar/SmoothOrbitCam.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiPanelBehaviour.h"
#include "ui/hangar/SlotRequests.h"

namespace Corvane::Falvora::UI {

/// Base of the panels that work on the aircraft in the hangar. They share the hangar's selection, try things on the
/// shown aircraft only for the moment, and ask the server for every lasting change.
class HangarPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    void Init(HangarController& hangar, SmoothOrbitCam& camera, HangarCartSystem& cartSystem, PlayerProfile& profile,
              IProfileManager& profileManager, SlotRequests& slotRequests, ShopViewSettings& viewSettings);

    const std::string& SelectedSlotId() const { return _hangar->SelectedSlotId; }

protected:
    /// Nothing once this one has begun to leave.
    void Open(UiPanel panel);
    /// Goes there as Back would, so that this one leaves the history.
    void ReturnTo(UiPanel panel);

    // They put the companion to the left, with its ordinary statistics.
    void SetupAircraftStats();
    void SetupWeaponStats();
    /// With its carts.
    void LookAtAircraft();
    void LookAtSelectedCart();

    Aircraft& ShownAircraft() const;

    HangarController* _hangar = nullptr;
    HangarCartSystem* _cartSystem = nullptr;
    PlayerProfile* _profile = nullptr;
    IProfileManager* _profileManager = nullptr;
    SlotRequests* _slotRequests = nullptr;
    ShopViewSettings* _viewSettings = nullptr;

private:
    SmoothOrbitCam* _camera = nullptr;
};

}  // namespace Corvane::Falvora::UI
