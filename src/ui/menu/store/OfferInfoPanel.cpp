#include "ui/menu/store/OfferInfoPanel.h"

#include <algorithm>

#include "core/scene/SceneObjectUtils.h"
#include "data/rewards/RewardTypeMethods.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/analytics/AnalyticsService.h"
#include "ui/hangar/statistics/WeaponStatsWidget.h"
#include "ui/menu/store/OffersScroll.h"

namespace Corvane::Falvora::UI {

static constexpr float SlideSeconds = 0.2f;  // out, and as long in again

void OfferInfoPanel::Describe(Type<OfferInfoPanel>& type) {
    using Self = OfferInfoPanel;
    type.Fields<&Self::_offerImage, &Self::_offerImage3D, &Self::_weaponStats, &Self::_rectTransform, &Self::_timer,
                &Self::_price, &Self::_oldPrice, &Self::_title, &Self::_resourceName, &Self::_resourceHint,
                &Self::_itemsContainer, &Self::_originalPriceContainer, &Self::_offerItem, &Self::_circlesWidget,
                &Self::_offerItemRectTransform, &Self::_buttonLeft, &Self::_buttonRight>();
    type.Operations<&Self::OnPurchase, &Self::Close, &Self::ScrollLeft, &Self::ScrollRight>();
}

void OfferInfoPanel::Init(IBilling& billing, ShopViewSettings& shopView, TablesManager& manager,
                          OfferService& offerService, PlayerProfile& profile, HangarController& hangarController,
                          AnalyticsService& analytics) {
    _billing = &billing;
    _shopView = &shopView;
    _manager = &manager;
    _offerService = &offerService;
    _profile = &profile;
    _hangarController = &hangarController;
    _analytics = &analytics;
    billing.OnInappSuccess.Subscribe(this, &OfferInfoPanel::OnPurchaseEnded);
    billing.OnInappError.Subscribe(this, &OfferInfoPanel::OnPurchaseEnded);
    _circlesWidget->OnCircleClicked.Subscribe(this, &OfferInfoPanel::CircleClicked);
}

void OfferInfoPanel::Show(bool animated) {
    Base::Show(animated);
    if (_offer && !elements.empty()) OpenElementInfo(*elements.front());
}

void OfferInfoPanel::Hide(bool animated) {
    if (Shown()) _hangarController->SwitchItemView(false);
    Base::Hide(animated);
}

void OfferInfoPanel::OnFrame() {
    if (_offer) {
        if (_store.HasJustOpened(*_billing)) SetupPrice();
        _countdown.Show(*_timer);
    } else if (Shown() && !_stateManager->IsSwitching()) {
        _stateManager->GoBack();
    }
}

void OfferInfoPanel::OnDisable() {
    _tweener.Kill();
    PlaceCard(0);
    SetSliding(false);
}

// ---- the offer ----

void OfferInfoPanel::SetupElement(const std::shared_ptr<SpecialOffer>& offer, const OfferPredicate& predicate,
                                  OfferType type) {
    using namespace OffersFilterMethods;
    SetupElement(offer);
    _offers =
        GetOrderedOffers(Select(_offerService->GetCurrentPersonalOffers(), *_billing, predicate), *_billing, type);
    _circlesWidget->UpdateCircles(int(_offers.size()));
    SelectIndex(OffersScroll::IndexOf(*offer, _offers));
    _analytics->LogOfferAction(*offer, *_inappOffer, offer->GetPrice(*_billing), "show");
}

void OfferInfoPanel::SetupElementPopup(const std::shared_ptr<SpecialOffer>& offer) {
    _offer = nullptr;
    if (!OffersFilterMethods::CanBeSold(*offer, *_billing)) return;
    _popupIsShown = true;
    SetupElement(offer);
    _offers = {offer};
    _circlesWidget->UpdateCircles(0);
    SelectIndex(0);
}

void OfferInfoPanel::SetupPopupOffer(std::shared_ptr<SpecialOffer> offer) {
    _inappOffer = BillingExtensions::FindSpecialOffer(*_billing, offer->OfferId);
    _offer = std::move(offer);
}

void OfferInfoPanel::SetupPrice() {
    _price->SetText(OfferViews::Price(*_inappOffer, *_billing));
    _oldPrice->SetText(OfferViews::OldPrice(*_inappOffer, *_billing));
    _originalPriceContainer->SetActive(_inappOffer->Discount > 0);
}

void OfferInfoPanel::SetupElement(std::shared_ptr<SpecialOffer> offer) {
    SetupPopupOffer(std::move(offer));
    RewardList rewards = OfferViews::Tiles(*_offer, *_manager);
    elements.clear();
    for (UIOfferItem* tile :
         SceneObjectUtils::SetElementList(int(rewards.size()), _itemsContainer.Get(), _offerItem.Get())) {
        tile->Initialize(rewards[elements.size()], *_shopView, *_manager, *_inappOffer);
        tile->OnChosen = {this, [this, tile] { OpenElementInfo(*tile); }};
        elements.emplace_back(tile);
    }
    _title->SetText(OfferViews::Title(*_inappOffer));
    SetupPrice();
    _countdown.Start(_offer->ExpirationDate());
    // Until it is shown, the hangar's item view may be somebody else's.
    if (Shown() && !elements.empty()) OpenElementInfo(*elements.front());
}

// ---- the closer look ----

void OfferInfoPanel::OpenElementInfo(UIOfferItem& item) {
    for (auto& tile : elements) tile->Select(tile.Get() == &item);
    SetupElementInfo(item.UserReward());
    SetupPicture(item.UserReward());
    _rectTransform->SetAnchoredPosition(Vector2(0));
}

void OfferInfoPanel::SetupElementInfo(const std::shared_ptr<Reward>& reward) {
    bool isWeapon = OffersFilterMethods::IsItemOf(*reward, TableId::Weapons, *_manager);
    auto aircraft = OffersFilterMethods::AircraftOf(*reward, *_manager);
    _weaponStats->Object().SetActive(isWeapon || aircraft);
    _resourceName->SetText("");
    _resourceHint->SetText("");
    if (isWeapon) {
        auto& weapons = _manager->WeaponTable();
        _weaponStats->Init(*weapons.GetDefaultWeapon(reward->TypeValue()), weapons, *_shopView);
    } else if (aircraft) {
        _weaponStats->Init(*aircraft, *_shopView, _manager->AirctaftTable());
    } else {
        _resourceName->SetText(RewardTypeMethods::GetLocalizedName(reward->RewardType, reward->TypeValue(), *_manager));
        _resourceHint->SetText(RewardTypeMethods::GetHintText(*reward, *_manager));
    }
}

void OfferInfoPanel::SetupPicture(const std::shared_ptr<Reward>& reward) {
    bool hasModel = RewardTypeMethods::HasDoll(*reward, *_manager);
    _offerImage->Object().SetActive(!hasModel);
    _offerImage3D->SetActive(hasModel);
    if (hasModel) return _hangarController->LoadItemDoll(reward);
    _offerImage->SetSprite(
        RewardTypeMethods::GetSpecialIcon(reward->RewardType, reward->TypeValue(), *_shopView, *_manager));
    _hangarController->SwitchItemView(false);
}

// ---- leafing ----

void OfferInfoPanel::SelectIndex(int index) {
    _currentIndex = index;
    _circlesWidget->SelectCircle(index);
    _buttonLeft->Object().SetActive(index != 0);
    _buttonRight->Object().SetActive(index + 1 != std::ssize(_offers));
}

void OfferInfoPanel::CircleClicked(int index) {
    SetupElement(_offers.at(std::size_t(index)));
    SelectIndex(index);
}

/// `right` is the side to which the card leaves: the previous offer comes.
Routine OfferInfoPanel::MoveOfferItem(bool right) {
    int next = _currentIndex + (right ? -1 : 1);
    if (next < 0 || next >= std::ssize(_offers)) co_return;
    SetSliding(true);
    SelectIndex(next);
    float outside = (_offerItemRectTransform->Width() + Get<Rect>()->Width() / 2) * (right ? 1.0f : -1.0f);
    Slide(0, outside);
    co_await RealSeconds(SlideSeconds);

    if (!Shown()) co_return;
    SetupElement(_offers.at(std::size_t(_currentIndex)));
    Slide(-outside, 0);
    co_await RealSeconds(SlideSeconds);
    SetSliding(false);
}

void OfferInfoPanel::Slide(float from, float to) {
    _tweener.Kill();
    PlaceCard(from);
    _tweener = Tween::Start(from, to, {SlideSeconds}, {this, &OfferInfoPanel::PlaceCard});
}

void OfferInfoPanel::PlaceCard(float x) {
    _offerItemRectTransform->SetAnchoredPosition({x, _offerItemRectTransform->AnchoredPosition().y});
}

void OfferInfoPanel::SetSliding(bool isSliding) {
    _buttonLeft->SetInteractable(!isSliding);
    _buttonRight->SetInteractable(!isSliding);
}

// ---- buying ----

void OfferInfoPanel::OnPurchase() {
    if (_offer) _billing->Buy(*_inappOffer, _profile->Id());
}

/// Also if he has leafed on meanwhile, or he could go back and pay for it once more.
void OfferInfoPanel::OnPurchaseEnded(const std::string& inappId) {
    auto isSoldAs = [&](const std::shared_ptr<SpecialOffer>& offer) {
        return BillingExtensions::FindSpecialOffer(*_billing, offer->OfferId)->InappId == inappId;
    };
    if (_offer && (isSoldAs(_offer) || std::ranges::any_of(_offers, isSoldAs))) Close();
}

void OfferInfoPanel::Close() {
    _offerService->SendSpecialOfferRequest();
    _offer = nullptr;
    if (Shown() && !_stateManager->IsSwitching()) _stateManager->GoBack();
}

}  // namespace Corvane::Falvora::UI
