#pragma once

#include "tutorial/steps/MenuSteps.h"
#include "ui/hangar/aircraft/AircraftsShopPanel.h"
#include "ui/hangar/weapons/WeaponShopPanel.h"

namespace Corvane::Falvora::Tutorial {

/// Until the sequence ends, a shop's cards can't be dragged away from under the pointer.
template <class Shop, UiPanel Id>
class LockShopScroll : public InstantStep<PanelStep> {
public:
    using InstantStep<PanelStep>::InstantStep;

    void Act() override {
        _shopPanel = this->_uiStateManager->GetPanel<Shop>(Id);
        _shopPanel->SetScrollRectEnabled(false);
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
