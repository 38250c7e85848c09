#pragma once

#include <optional>
#include <string>

#include "services/shop/ItemShopManager.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiStateManager.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora::UI {

/// Sells one item for game currency. It shows the price, or the level that the player still lacks; pressed, it leads
/// to the bank if he is short of money, asks him, buys, and waits for the server's answer.
class BuyButton : public Component {
public:
    using PurchaseHandler = ItemShopManager::PurchaseHandler;

    static void Describe(Type<BuyButton>& type);
    void Init(ShopViewSettings& viewSettings, PlayerProfile& profile, ItemShopManager& itemShopManager,
              UiStateManager& stateManager, UIPopupsManager& popups, ITutorialTriggers& tutorialService);

    /// Puts the item with that key on sale, or the given merchandise. `lockToId` is the aircraft to which it shall
    /// belong; `itemName` stands in the question in place of its own. If it isn't on sale, the button hides.
    /// While a purchase is pending only the key is kept for afterwards, and the aircraft and the name in case it fails.
    void Setup(int key, bool showDialog = true, int lockToId = 0, std::string itemName = {},
               PurchaseHandler onPurchase = {}, std::optional<Merchandise<ItemModel>> customMerchandise = {});
    /// Sells the same item at another price. False if the offer is for another item.
    bool OverrideCurrentOffer(const std::shared_ptr<const ShopOffer>& offer);
    /// What is on sale now is sold without a question, however often he has to press until he has it.
    void SkipDialogOnce() { _skipDialogOnce = true; }

    void Buy();
    void MoveToBankCurrency(ShopCurrency currency);
    bool IsAwaiting() const { return _awaiting; }

    /// The order for what is on sale here has gone out.
    Event<> OnOrdered;
    /// The server has confirmed what was bought here.
    Event<const std::shared_ptr<ShopPurchaseData>&> OnShopPurchase;

    void OnCreate() override;

private:
    void ShowOffer(const ShopOffer& offer);
    void ShowCurrency(ShopCurrency currency);
    void OnBuyAgree();
    void OnPurchaseEnded(const std::shared_ptr<ShopPurchaseData>& data);

    Ref<Text> _priceText;
    Ref<Image> _currencyImage;
    Ref<Rect> _requiredLevelTransform;
    Ref<Text> _requiredLevelValue;

    std::optional<Merchandise<ItemModel>> _merchandise;
    PurchaseHandler _cachedOnPurchaseHandler;
    int _lockToId = 0;
    int _nextMerch = -1;  // the key that waits for the pending purchase
    int _nextLockToId = 0;
    std::string _nextItemName;
    bool _awaiting = false, _showDialog = false, _skipDialogOnce = false;
    std::string _itemName;

    ItemShopManager* _itemShop = nullptr;
    PlayerProfile* _profile = nullptr;
    ShopViewSettings* _viewSettings = nullptr;
    UiStateManager* _uiStateManager = nullptr;
    UIPopupsManager* _popups = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
};

}  // namespace Corvane::Falvora::UI
