#pragma once

#include "tutorial/steps/MenuSteps.h"
#include "ui/hangar/aircraft/AircraftsShopPanel.h"
#include "ui/hangar/weapons/WeaponShopPanel.h"

namespace Corvane::Falvora::Tutorial {

/// Until the sequence ends, a shop's cards can't be dragged away from under the pointer.
template <class Shop, UiPanel Id>
class LockShopScroll : public PanelStep {
public:
    using PanelStep::PanelStep;

    Promise ExecuteStep() override {
        _shopPanel = _uiStateManager->GetPanel<Shop>(Id);
        _shopPanel->SetScrollRectEnabled(false);
        return Promise::Resolved();
    }
    void Dispose() override {
        if (_shopPanel) _shopPanel->SetScrollRectEnabled(true);
    }

private:
    Ref<Shop> _shopPanel;
};

using LockAircraftShopScroll = LockShopScroll<AircraftsShopPanel, UiPanel::AircraftShop>;
using LockWeaponShopScroll = LockShopScroll<WeaponShopPanel, UiPanel::WeaponShop>;

}  // namespace Corvane::Falvora::Tutorial
