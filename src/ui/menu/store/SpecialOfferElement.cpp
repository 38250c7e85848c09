/*
 * Runs one large offer card: fills it, counts down, and passes taps on to the billing or the
 * details panel. SetupElement stores the offer with its predicate and kind, and OpenOfferInfo
 * hands all three on. UpdateElement looks up the store product, which the tiles, title, prices and
 * purchase then read. When a purchase of this product ends, well or not, the card asks the service
 * for fresh offers.
 */
#include "ui/menu/store/SpecialOfferElement.h"

#include <algorithm>

#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "ui/menu/store/OfferInfoPanel.h"

namespace Corvane::Falvora::UI {

// Up to four tiles stand still; five or more turn the strip's scrolling on.
static constexpr int MostTilesInView = 4;

void SpecialOfferElement::Describe(Type<SpecialOfferElement>& type) {
    using Self = SpecialOfferElement;
    type.Fields<&Self::_title, &Self::_price, &Self::_oldPrice, &Self::_discount, &Self::_timer, &Self::_vip,
                &Self::_arrows, &Self::_discountContainer, &Self::_originalPriceContainer, &Self::_regular,
                &Self::_groupsHolder, &Self::_singleGroupLarge, &Self::_doubleGroup, &Self::_multipleGroup,
                &Self::_multipleGroupContainer, &Self::_multipleGroupTemplate>();
    type.Operations<&Self::OnPurchase, &Self::OpenOfferInfo>();
}

void SpecialOfferElement::Init(IBilling& billing, ShopViewSettings& shopView, TablesManager& manager,
                               OfferService& offerService, PlayerProfile& profile, UiStateManager& uiManager) {
    _billing = &billing;
    _shopView = &shopView;
    _manager = &manager;
    _offerService = &offerService;
    _profile = &profile;
    _uiManager = &uiManager;
    // Subscribed here and not in SetupElement, so that giving the card another offer doesn't
    // subscribe it again.
    billing.OnInappSuccess.Subscribe(this, &SpecialOfferElement::OnPurchaseEnded);
    billing.OnInappError.Subscribe(this, &SpecialOfferElement::OnPurchaseEnded);
}

void SpecialOfferElement::SetupElement(std::shared_ptr<SpecialOffer> offer, OfferPredicate predicate, OfferType type) {
    _offer = std::move(offer);
    _predicate = std::move(predicate);
    _offerType = type;
    UpdateElement();
}

void SpecialOfferElement::UpdateElement() {
    if (!_offer) return;
    // Must come before the tiles, title and prices, which dereference _inappOffer.
    _inappOffer = BillingExtensions::FindSpecialOffer(*_billing, _offer->OfferId);
    bool isSpecial = OffersFilterMethods::IsSpecial(*_offer, *_billing, *_manager);
    _vip->SetActive(isSpecial);
    _regular->SetEnabled(!isSpecial);
    ShowTiles(OfferViews::Tiles(*_offer, *_manager));
    _title->SetText(OfferViews::Title(*_inappOffer));
    ShowPrice();
    _countdown.Start(_offer->ExpirationDate());
    _arrows->SetActive(std::ssize(_offer->Rewards) > MostTilesInView);
}

void SpecialOfferElement::ShowTiles(const RewardList& rewards) {
    int count = int(rewards.size());
    _singleGroupLarge->SetActive(count == 1);
    _doubleGroup->SetActive(count == 2);
    _multipleGroup->SetActive(count > 2);
    if (count > 2) {
        SceneObjectUtils::SetElementList(count, _multipleGroupContainer.Get(), _multipleGroupTemplate.Get());
        auto& strip = *_multipleGroup->Get<ScrollView>();
        // Once scrolling is off the player can't drag the strip back, so it has to return to its
        // start here.
        if (count <= MostTilesInView) strip.SetHorizontalPosition(0);  // where the row's last offer was left
        strip.SetEnabled(count > MostTilesInView);
    }
    // Picks the group that was just switched on. One has to be on, so rewards must not be empty;
    // offers taken through Select have at least one.
    auto& group = *std::ranges::find_if(_groupsHolder->Children(), [](auto& each) { return each->IsActiveSelf(); });
    auto tiles = group->GetAllBelow<UIOfferItem>(true);  // also while the list is hidden
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        // Throws if the group has fewer tiles than there are rewards, so the plain index after it
        // is in range.
        tiles.at(i)->Initialize(rewards[i], *_shopView, *_manager, *_inappOffer);
        tiles[i]->OnChosen = {this, &SpecialOfferElement::OpenOfferInfo};
    }
}

void SpecialOfferElement::ShowPrice() {
    _price->SetText(OfferViews::Price(*_inappOffer, *_billing));
    _oldPrice->SetText(OfferViews::OldPrice(*_inappOffer, *_billing));
    _discount->SetText(OfferViews::Discount(*_inappOffer));
    // At a discount of 0 the old price equals the current one, so it is hidden along with the
    // label.
    _discountContainer->SetActive(_inappOffer->Discount > 0);
    _originalPriceContainer->SetActive(_inappOffer->Discount > 0);
}

void SpecialOfferElement::OnFrame() {
    // Hides as soon as 0 is shown, which is already so within the last second.
    if (_offer && _countdown.Show(*_timer) <= 0) Object().SetActive(false);
}

void SpecialOfferElement::OnPurchase() {
    if (_offer) _billing->Buy(*_inappOffer, _profile->Id());
}

void SpecialOfferElement::OnPurchaseEnded(const std::string& inappId) {
    // Each card hears of each purchase, so the product's id picks out its own.
    if (_offer && inappId == _inappOffer->InappId) _offerService->SendSpecialOfferRequest();
}

void SpecialOfferElement::OpenOfferInfo() {
    if (!_offer || _uiManager->IsSwitching()) return;
    // Filled before the change of state, so that the panel opens with this offer.
    _uiManager->GetPanel<OfferInfoPanel>(UiPanel::OfferInfo)->SetupElement(_offer, _predicate, _offerType);
    _uiManager->ChangeState(UiPanel::OfferInfo);
}

}  // namespace Corvane::Falvora::UI
