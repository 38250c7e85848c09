#pragma once

#include "data/shop/ShopOffer.h"

namespace Corvane::Falvora::UI {

class UiStateManager;

/// The bank as those see it who find the player short of money.
class IBankPanel {
public:
    virtual ~IBankPanel() = default;
    /// Opens the tab on which the currency is sold.
    virtual void MoveToCurrency(ShopCurrency currency) = 0;
    virtual void MoveToChests() = 0;

    /// Leads to the bank, at that tab. Back returns to the panel that is open now.
    static void Open(UiStateManager& stateManager, ShopCurrency currency);
};

}  // namespace Corvane::Falvora::UI
