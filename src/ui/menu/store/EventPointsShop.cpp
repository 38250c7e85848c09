#include "ui/menu/store/EventPointsShop.h"

#include "engine/ui/Control.h"
#include "engine/ui/Text.h"
#include "ui/menu/rewards/RoulettePanel.h"
#include "ui/menu/store/IBankPanel.h"

namespace Corvane::Falvora::UI {

void EventPointsShop::Describe(Type<EventPointsShop>& type) {
    using Self = EventPointsShop;
    type.Fields<&Self::_shopOffers, &Self::_inAppOffers, &Self::_patchesAmount, &Self::_patchPrice, &Self::_panel>();
    type.Operations<&Self::Buy>();
}

void EventPointsShop::Init(RouletteService& rouletteService, IBilling& billing, UiStateManager& uiStateManager,
                           ItemShopManager& itemShopManager, PlayerProfile& profile, DynamicServer& server) {
    _rouletteService = &rouletteService;
    _billing = &billing;
    _uiStateManager = &uiStateManager;
    _itemShop = &itemShopManager;
    _profile = &profile;
    server.OnRouletteItemsReceived.Subscribe(this, [this](const ChestRewardList&, int) { SetupOffers(); });
    for (auto& card : _shopOffers) card->Get<Button>()->OnClick.Subscribe(this, [this, card] { BuyShopOffer(*card); });
}

void EventPointsShop::OnFrame() {
    if (_store.HasJustOpened(*_billing)) SetupOffers();
}

void EventPointsShop::SetupOffers() {
    const auto& packs = _rouletteService->ShopOffers();
    for (std::size_t i = 0; i < _shopOffers.size(); ++i) {
        _shopOffers[i]->Object().SetActive(i < packs.size());
        if (i >= packs.size()) continue;
        _shopOffers[i]->SetPrice(std::to_string(packs[i]->Price));
        _shopOffers[i]->SetCount(std::to_string(packs[i]->ItemsAmount()));
        _shopOffers[i]->ShopOffer = packs[i];
    }
    const auto& products = _rouletteService->InAppOffers();
    for (std::size_t i = 0; i < _inAppOffers.size(); ++i) {
        _inAppOffers[i]->Object().SetActive(i < products.size());
        if (i >= products.size()) continue;
        _inAppOffers[i]->SetOffer(products[i]);
        _inAppOffers[i]->SetCount(std::to_string(products[i]->Value));
    }
}

void EventPointsShop::Purchase(std::shared_ptr<const ShopOffer> offer) {
    if (!offer || _itemShop->IsBuying(*offer)) return;
    if (!_profile->HasMoney(*offer)) return IBankPanel::Open(*_uiStateManager, offer->Currency);
    _patchesAmount->SetText(std::to_string(offer->ItemsAmount()));
    _patchPrice->SetText(std::to_string(offer->Price));
    _currentOffer = std::move(offer);
    _panel->OpenSpinShopMessage();
}

void EventPointsShop::Buy() {
    if (auto offer = std::exchange(_currentOffer, nullptr)) _itemShop->BuyOffer(*offer);
    _panel->OpenCurrencyShop();
}

}  // namespace Corvane::Falvora::UI
