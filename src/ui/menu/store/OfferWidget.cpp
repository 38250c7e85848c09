/*
 * Fills the hub card from one offer and keeps its countdown. Init must run first, because SetOffer
 * reads the product, icon and names through the pointers it stores. Each frame updates the timer;
 * once the offer has ended, the card hides and tells its owner through the callback. A click opens
 * the bank on the same offer and logs it.
 */
#include "ui/menu/store/OfferWidget.h"

#include "data/rewards/RatityMethods.h"
#include "data/rewards/RewardTypeMethods.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/menu/store/BankPanel.h"

namespace Corvane::Falvora::UI {

void OfferWidget::Describe(Type<OfferWidget>& type) {
    using Self = OfferWidget;
    type.Fields<&Self::_icon, &Self::_nameText, &Self::_timer, &Self::_discount, &Self::_discountContainer>();
    type.Operations<&Self::ButtonClick>();
}

void OfferWidget::Init(UiStateManager& uiManager, IBilling& billing, ShopViewSettings& shopView,
                       TablesManager& tableManager, AnalyticsService& analytics) {
    _uiManager = &uiManager;
    _billing = &billing;
    _shopView = &shopView;
    _tableManager = &tableManager;
    _analytics = &analytics;
}

void OfferWidget::SetOffer(std::shared_ptr<SpecialOffer> specialOffer, const Reward& userReward,
                           Callback<> onOfferExpired) {
    using namespace RewardTypeMethods;
    _specialOffer = std::move(specialOffer);
    _onOfferExpired = std::move(onOfferExpired);
    _countdown.Start(_specialOffer->ExpirationDate());

    auto product = BillingExtensions::FindSpecialOffer(*_billing, _specialOffer->OfferId);
    RewardType type = userReward.RewardType;
    int key = userReward.TypeValue();
    _icon->SetSprite(GetSpecialIcon(type, key, *_shopView, *_tableManager, *product));
    _nameText->SetText(GetLocalizedName(type, key, *_tableManager));
    _nameText->SetColor(RatityMethods::GetTextColor(GetRarity(type, key, *_tableManager)));
    _discount->SetText(OfferViews::Discount(*product));
    _discountContainer->SetActive(product->Discount > 0);
}

void OfferWidget::OnFrame() {
    // The countdown drops fractions and shows 0 during the last second, so IsRunning decides
    // whether the offer has really ended. Reporting earlier would let the owner's IsRunning filter
    // accept the same offer again.
    if (!_specialOffer || _countdown.Show(*_timer) > 0 || OffersFilterMethods::IsRunning(*_specialOffer)) return;
    // Hidden before the callback, so that this can't undo what the callback does with the card.
    Object().SetActive(false);
    // A copy, because SetOffer overwrites _onOfferExpired while the callback is still running.
    Callback<> onExpired = _onOfferExpired;  // which gives this card another offer
    onExpired();
}

void OfferWidget::ButtonClick() {
    if (!_specialOffer || _uiManager->IsSwitching()) return;
    // Holds the offer until it is logged, even if the change of panel gives the card another one.
    auto offer = _specialOffer;
    _uiManager->ChangeState(UiPanel::Bank);
    _uiManager->GetPanel<BankPanel>(UiPanel::Bank)->OpenBySpecialOffer(offer);
    _analytics->LogOfferAction(*offer, *BillingExtensions::FindSpecialOffer(*_billing, offer->OfferId),
                               offer->GetPrice(*_billing), "widget_click");
}

}  // namespace Corvane::Falvora::UI
