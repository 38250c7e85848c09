/*
 * Fills a vertical list of large cards, or switches to the object for an empty list. Each card
 * gets the current tab's predicate, to hand on to the details. The base class counts progress from
 * the first card to the last, and this class turns it round for the view.
 */
#include "ui/menu/store/OffersScroll.h"

#include <algorithm>

#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/ScrollView.h"
#include "ui/menu/store/SpecialOffersTab.h"

namespace Corvane::Falvora::UI {

void OffersScroll::Describe(Type<OffersScroll>& type) {
    using Self = OffersScroll;
    type.Fields<&Self::_offerWidget, &Self::_offersScroll, &Self::_noOffers, &Self::_currentTab>();
}

void OffersScroll::UpdateOffers(const SpecialOfferList& specialOffers, int onFocus, OfferType type) {
    _noOffers->SetActive(specialOffers.empty());
    _offersScroll->SetActive(!specialOffers.empty());
    // The old cards and _count stay as they are while the list is switched off.
    if (specialOffers.empty()) return;
    _count = int(specialOffers.size());
    // A single card sits in the middle; two or more start from the top.
    const float middleOrTop = _count == 1 ? 0.5f : 1;
    Rect& rows = Rect::Of(*_offersWidgetsParent);
    rows.SetAnchors({0, middleOrTop}, {1, middleOrTop});
    rows.SetPivot({0.5f, middleOrTop});
    OfferPredicate predicate = _currentTab ? _currentTab->FindOffersPredicate : OffersFilterMethods::IsRunning;
    auto cards = SceneObjectUtils::SetElementList(_count, _offersWidgetsParent.Get(), _offerWidget.Get());
    for (std::size_t i = 0; i < cards.size(); ++i) cards[i]->SetupElement(specialOffers[i], predicate, type);
    if (onFocus != -1) FocusOn(onFocus, false);
}

int OffersScroll::IndexOf(const SpecialOffer& offer, const SpecialOfferList& offers) {
    // Compares ids, so an offer from an earlier list is found even if its object is another.
    auto found = std::ranges::find(offers, offer.OfferId, &SpecialOffer::OfferId);
    return found == offers.end() ? -1 : int(found - offers.begin());
}

float OffersScroll::Progress() const {
    // The vertical position is 1 at the first card: the second of five has progress 0.25 and
    // position 0.75.
    return 1 - _scrollRect->VerticalPosition();
}

void OffersScroll::SetProgress(float progress) {
    _scrollRect->SetVerticalPosition(1 - progress);
}

}  // namespace Corvane::Falvora::UI
