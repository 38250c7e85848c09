#pragma once

#include "core/ITutorialProgress.h"
#include "core/ITutorialTriggers.h"
#include "services/shop/ItemShopManager.h"
#include "ui/hangar/HangarPanel.h"

namespace Corvane::Falvora::UI {

class AircraftSlots;
class BuyButton;

/// Sells aircraft for the game's money. A bought one goes into the selected kit, or, if the player came from the hub,
/// into the kit that he chooses next.
class AircraftsShopPanel : public HangarPanel {
public:
    using Base = HangarPanel;
    static void Describe(Type<AircraftsShopPanel>& type);
    void Init(ItemShopManager& itemShop, ITutorialTriggers& tutorialService, ITutorialProgress& tutorialProgress);

    /// By tier, currency, price, rarity and nation.
    static ItemList<Aircraft> InShopOrder(std::vector<Merchandise<Aircraft>> goods);

    void Show(bool animated) override;
    void Hide(bool animated) override;
    /// To be told at every way in: does the player come from the hub? It holds over detours, to the bank or to look
    /// round, and so does his choice.
    void SetOpenFromMenu(bool isFromMenu);
    /// Nothing if no aircraft with that item key is on sale.
    void SelectAircraft(int key);

    void OpenHangar() { Open(UiPanel::AircraftHangar); }
    void OnFreeViewButtonClick() { Open(UiPanel::FreeLook); }

    // For the tutorial.
    Rect* GetBuyAircraftButton(int key) const;
    Rect* GetConfirmBuyButton() const;
    void SkipNextPurchaseConfirmation();
    void SetScrollRectEnabled(bool isEnabled);

    void OnCreate() override;

private:
    /// A bought aircraft, until it is in its slot.
    struct Delivery {
        int aircraftId = 0;
        std::shared_ptr<Kit> kit;
    };

    void OnAircraftSelected(const std::shared_ptr<Aircraft>& aircraft);
    void OnShopPurchase(const std::shared_ptr<ShopPurchaseData>& purchase);
    void OnItemUpdated(const std::shared_ptr<RawProfileItemData>& item);
    void OnProfileUpdated();
    void OnArrived();

    Ref<AircraftSlots> _slots;
    Ref<Button> _storageButton;
    Ref<BuyButton> _buyButton;
    Ref<ScrollView> _scrollRect;

    ItemList<Aircraft> _aircrafts;
    std::shared_ptr<Aircraft> _selectedAircraft;  // none until he has come in
    Delivery _onItsWay;
    bool _openFromMenu = false;
    ItemShopManager* _itemShop = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
    ITutorialProgress* _tutorialProgress = nullptr;
};

}  // namespace Corvane::Falvora::UI
