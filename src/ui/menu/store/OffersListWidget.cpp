/*
 * Fills the hub's row of cards with the running offers and keeps the circles in step with it.
 * Circle clicks and drags go to the base class, which calls back into FocusOn here. When a card's
 * offer ends, its callback fetches and filters the offers anew, and the row returns to its first
 * card.
 */
#include "ui/menu/store/OffersListWidget.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/ScrollView.h"

namespace Corvane::Falvora::UI {

void OffersListWidget::Describe(Type<OffersListWidget>& type) {
    using Self = OffersListWidget;
    type.Fields<&Self::_offerWidget, &Self::_circles, &Self::_scrollDetector>();
}

void OffersListWidget::Init(IBilling& billing, OfferService& offerService) {
    _billing = &billing;
    _offerService = &offerService;
    // The handlers are the base's own methods, so they take a pointer to it; the FocusOn they
    // reach is still this class's.
    OfferPager* pager = this;
    _circles->OnCircleClicked.Subscribe(pager, &OfferPager::CircleClicked);
    _scrollDetector->OnDragBegan.Subscribe(pager, &OfferPager::ScrollDragBegan);
    _scrollDetector->OnDragEnded.Subscribe(pager, &OfferPager::ScrollDragEnded);
}

void OffersListWidget::UpdateOffers(const SpecialOfferList& specialOffers, bool autoFocus) {
    if (!IsActiveAndEnabled()) return;
    SpecialOfferList offers = OffersFilterMethods::Select(specialOffers, *_billing, OffersFilterMethods::IsRunning);
    _count = int(offers.size());
    auto cards = SceneObjectUtils::SetElementList(_count, _offersWidgetsParent.Get(), _offerWidget.Get());
    // Select has dropped offers without rewards, so front() is valid.
    for (std::size_t i = 0; i < cards.size(); ++i)
        cards[i]->SetOffer(offers[i], *offers[i]->Rewards.front(), {this, &OffersListWidget::InitOfferElements});
    _circles->UpdateCircles(_count);
    if (autoFocus) CircleClicked(0);
}

void OffersListWidget::FocusOn(int index, bool isAuto) {
    Base::FocusOn(index, isAuto);
    _circles->SelectCircle(index);
}

float OffersListWidget::Progress() const {
    return _scrollRect->HorizontalPosition();
}

void OffersListWidget::SetProgress(float progress) {
    _scrollRect->SetHorizontalPosition(progress);
}

}  // namespace Corvane::Falvora::UI
