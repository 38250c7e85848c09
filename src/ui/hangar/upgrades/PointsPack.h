#pragma once

#include "services/shop/ItemShopManager.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora::UI {

/// Base of the cards that sell a pack of upgrade points for the game's money.
class PointsPack : public Component {
public:
    static void Describe(Type<PointsPack>& type);
    void Init(PlayerProfile& profile, ShopViewSettings& viewSettings, UiStateManager& stateManager,
              UIPopupsManager& popupsManager, ItemShopManager& itemShop);

    /// Asks first. Who can't pay is led to the bank.
    void Purchase();

    int Count = 0;  // 0: as many as the offer has, for its plain price

protected:
    /// Without an offer it shows no price and sells nothing.
    void SetOffer(std::shared_ptr<const ShopOffer> offer);
    /// He has agreed.
    virtual void Buy() = 0;
    void Order(ItemShopManager::PurchaseHandler onEnded = {}) { _itemShop->BuyOffer(*_offer, Amount(), onEnded); }

    std::shared_ptr<const ShopOffer> _offer;
    PlayerProfile* _profile = nullptr;
    ShopViewSettings* _viewSettings = nullptr;
    UiStateManager* _stateManager = nullptr;
    ItemShopManager* _itemShop = nullptr;

private:
    std::optional<int> Amount() const { return Count != 0 ? std::optional(Count) : std::nullopt; }

    Ref<Text> _price;
    Ref<Image> _currencyImage;
    UIPopupsManager* _popupsManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
