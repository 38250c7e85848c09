#pragma once

#include "services/roulette/RouletteService.h"
#include "services/shop/ItemShopManager.h"
#include "ui/framework/UiStateManager.h"
#include "ui/menu/store/BankOfferElement.h"
#include "ui/menu/store/OfferViews.h"

namespace Corvane::Falvora::UI {

class RoulettePanel;

/// Sells the points that turn the event's wheel: for game currency, after the wheel's panel has asked, and for real
/// money.
class EventPointsShop : public Component {
public:
    static void Describe(Type<EventPointsShop>& type);
    void Init(RouletteService& rouletteService, IBilling& billing, UiStateManager& uiStateManager,
              ItemShopManager& itemShopManager, PlayerProfile& profile, DynamicServer& server);

    void BuyShopOffer(const BankOfferElement& element) { Purchase(element.ShopOffer); }
    /// Asks first. Who can't pay is led to the bank.
    void Purchase(std::shared_ptr<const ShopOffer> offer);
    /// The player has agreed.
    void Buy();

    void OnStart() override { SetupOffers(); }
    void OnFrame() override;

private:
    void SetupOffers();

    std::vector<Ref<BankOfferElement>> _shopOffers, _inAppOffers;
    Ref<Text> _patchesAmount, _patchPrice;  // in the question
    Ref<RoulettePanel> _panel;

    std::shared_ptr<const ShopOffer> _currentOffer;  // that he is asked about
    OfferViews::StoreWatch _store;
    RouletteService* _rouletteService = nullptr;
    IBilling* _billing = nullptr;
    UiStateManager* _uiStateManager = nullptr;
    ItemShopManager* _itemShop = nullptr;
    PlayerProfile* _profile = nullptr;
};

}  // namespace Corvane::Falvora::UI
