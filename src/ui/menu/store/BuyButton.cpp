#include "ui/menu/store/BuyButton.h"

#include <algorithm>

#include "core/ITutorialTriggers.h"
#include "data/shop/ShopCurrencyMethods.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/shop/ShopOfferMethods.h"
#include "ui/menu/store/IBankPanel.h"

namespace Corvane::Falvora::UI {

void BuyButton::Describe(Type<BuyButton>& type) {
    using Self = BuyButton;
    type.Fields<&Self::_priceText, &Self::_currencyImage, &Self::_requiredLevelTransform, &Self::_requiredLevelValue>();
    type.Operations<&Self::Buy>();
}

void BuyButton::Init(ShopViewSettings& viewSettings, PlayerProfile& profile, ItemShopManager& itemShopManager,
                     UiStateManager& stateManager, UIPopupsManager& popups, ITutorialTriggers& tutorialService) {
    _viewSettings = &viewSettings;
    _profile = &profile;
    _itemShop = &itemShopManager;
    _uiStateManager = &stateManager;
    _popups = &popups;
    _tutorialService = &tutorialService;
}

void BuyButton::OnCreate() {
    if (_merchandise) return;  // it was set up while still hidden
    _priceText->Object().SetActive(false);
    _requiredLevelTransform->Object().SetActive(false);
}

// ---- what is on sale ----

void BuyButton::Setup(int key, bool showDialog, int lockToId, std::string itemName, PurchaseHandler onPurchase,
                      std::optional<Merchandise<ItemModel>> customMerchandise) {
    if (_awaiting) {
        _nextMerch = key;
        _nextLockToId = lockToId;
        _nextItemName = std::move(itemName);
        return;
    }
    _showDialog = showDialog;
    _skipDialogOnce = false;
    _lockToId = lockToId;
    _itemName = std::move(itemName);
    _merchandise = customMerchandise ? std::move(customMerchandise) : _itemShop->GetMerchandise<ItemModel>(key);
    if (!_merchandise) {
        Log::Error("No merchandise for item key " + std::to_string(key));
        return Object().SetActive(false);
    }
    ShowOffer(*_merchandise->Offer);

    if (onPurchase == _cachedOnPurchaseHandler) return;
    OnShopPurchase.Unsubscribe(_cachedOnPurchaseHandler);
    _cachedOnPurchaseHandler = onPurchase;
    if (onPurchase) OnShopPurchase.Subscribe(onPurchase);
}

void BuyButton::ShowOffer(const ShopOffer& offer) {
    bool hasLevel = _profile->Level() >= offer.RequiredLevel;
    if (offer.Price > 0) ShowCurrency(offer.Currency);
    _priceText->SetText(ShopCurrencyMethods::ToCurrencyString(offer.Price));
    _priceText->Object().SetActive(hasLevel);
    _currencyImage->Object().SetActive(hasLevel && offer.Price > 0);
    _requiredLevelTransform->Object().SetActive(!hasLevel);
    _requiredLevelValue->SetText(FormatText(Translate("UILevelWord"), offer.RequiredLevel));
}

void BuyButton::ShowCurrency(ShopCurrency currency) {
    switch (currency) {
        case ShopCurrency::Soft:
            return _currencyImage->SetSprite(_viewSettings->SoftCurrencySprite);
        case ShopCurrency::Hard:
            return _currencyImage->SetSprite(_viewSettings->HardCurrencySprite);
        default:
            Log::Error("Unexpected currency: " + EnumToText(currency));
    }
}

bool BuyButton::OverrideCurrentOffer(const std::shared_ptr<const ShopOffer>& offer) {
    auto other = _itemShop->GetMerchandise<ItemModel>(offer);
    if (!other || !_merchandise || other->Item->Key() != _merchandise->Item->Key()) return false;
    Setup(other->Item->Key(), _showDialog, _lockToId, _itemName, _cachedOnPurchaseHandler, other);
    return true;
}

// ---- buying ----

void BuyButton::Buy() {
    if (_awaiting) return;
    if (!_merchandise) return Log::Error("Merchandise is null");
    const ShopOffer& offer = *_merchandise->Offer;
    if (_profile->Level() < offer.RequiredLevel) return;
    const bool isAsked = _showDialog && !_skipDialogOnce;
    if (!isAsked && _profile->HasMoney(offer)) return OnBuyAgree();

    ShopOfferMethods::TryBuyOffer(offer, *_profile, *_popups, *_viewSettings, {this, &BuyButton::MoveToBankCurrency},
                                  {this, &BuyButton::OnBuyAgree},
                                  _itemName.empty() ? _merchandise->Item->Name() : _itemName, 1,
                                  _profile->HasAircraft(_merchandise->Item->Key()) ? Translate("UIAlreadyYours") : "");
}

void BuyButton::MoveToBankCurrency(ShopCurrency currency) {
    IBankPanel::Open(*_uiStateManager, currency);
}

void BuyButton::OnBuyAgree() {
    if (_awaiting || !_merchandise) return;
    const std::optional<int> owner = _lockToId != 0 ? std::optional(_lockToId) : std::nullopt;
    _awaiting = true;
    _itemShop->Buy(*_merchandise, owner, {this, &BuyButton::OnPurchaseEnded});
    if (_itemShop->IsBuying(*_merchandise->Offer, owner)) OnOrdered();
}

void BuyButton::OnPurchaseEnded(const std::shared_ptr<ShopPurchaseData>& data) {
    if (data && data->OfferId != _merchandise->Offer->Key) return;  // lost and found, and he looks at something else
    _awaiting = false;
    if (data) _skipDialogOnce = false;
    if (const int next = std::exchange(_nextMerch, -1); next >= 0)
        data ? Setup(next) : Setup(next, true, _nextLockToId, _nextItemName);
    if (!data) return;  // the page goes on selling
    OnShopPurchase(data);
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::BuyButtonPurchaseComplete, "");
}

}  // namespace Corvane::Falvora::UI
