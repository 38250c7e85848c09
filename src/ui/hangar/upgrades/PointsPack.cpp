#include "ui/hangar/upgrades/PointsPack.h"

#include "data/shop/ShopCurrencyMethods.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/shop/ShopOfferMethods.h"
#include "ui/hangar/ItemLooks.h"
#include "ui/menu/store/IBankPanel.h"

namespace Corvane::Falvora::UI {

void PointsPack::Describe(Type<PointsPack>& type) {
    type.Fields<&PointsPack::_price, &PointsPack::_currencyImage>();
    type.Operations<&PointsPack::Purchase>();
}

void PointsPack::Init(PlayerProfile& profile, ShopViewSettings& viewSettings, UiStateManager& stateManager,
                      UIPopupsManager& popupsManager, ItemShopManager& itemShop) {
    _profile = &profile;
    _viewSettings = &viewSettings;
    _stateManager = &stateManager;
    _popupsManager = &popupsManager;
    _itemShop = &itemShop;
}

void PointsPack::SetOffer(std::shared_ptr<const ShopOffer> offer) {
    _offer = std::move(offer);
    _price->Object().SetActive(_offer != nullptr);
    _currencyImage->Object().SetActive(_offer != nullptr);
    if (!_offer) return;
    ItemLooks::ShowCurrency(*_currencyImage, _offer->Currency, *_viewSettings);
    _price->SetText(ShopCurrencyMethods::ToCurrencyString(_offer->Price * std::max(Count, 1)));
}

void PointsPack::Purchase() {
    if (!_offer || _itemShop->IsBuying(*_offer, Amount())) return;
    int amount = Count != 0 ? Count : _offer->ItemsAmount();
    std::string pack = ItemLooks::AsPoints(std::to_string(amount) + " " + Translate("UiUpgradePointsDeclension"));
    ShopOfferMethods::TryBuyOffer(*_offer, *_profile, *_popupsManager, *_viewSettings,
                                  {this, [this](ShopCurrency currency) { IBankPanel::Open(*_stateManager, currency); }},
                                  {this, &PointsPack::Buy}, pack, std::max(Count, 1));
}

}  // namespace Corvane::Falvora::UI
