/*
 * Shows the personal offers that belong to one tab. Init picks the filter from TabType, then
 * FillOffers selects with it, orders the result and hands it to the scroll. That happens at the
 * start, whenever the service announces special offers, and when the store has just opened.
 * Enabling the tab only sends the request.
 */
#include "ui/menu/store/SpecialOffersTab.h"

namespace Corvane::Falvora::UI {

using namespace OffersFilterMethods;

void SpecialOffersTab::Describe(Type<SpecialOffersTab>& type) {
    using Self = SpecialOffersTab;
    type.Fields<&Self::_offerScroll, &Self::TabType>();
}

void SpecialOffersTab::Init(OfferService& offerService, IBilling& billing, TablesManager& tablesManager) {
    _offerService = &offerService;
    _billing = &billing;
    _tablesManager = &tablesManager;
    // TabType must be set before this, as the filter is chosen once here. OffersMethod
    // dereferences the table and billing pointers, so they are stored first.
    FindOffersPredicate = OffersMethod();
    offerService.SpecialOffersReceived.Subscribe(this, &SpecialOffersTab::FillOffers);
}

OfferPredicate SpecialOffersTab::OffersMethod() const {
    constexpr int mostConsumables = 2;
    switch (TabType) {
        case OfferType::Aircrafts:
            return OffersByTableId(TableId::Aircrafts, *_tablesManager, *_billing);
        case OfferType::Weapons:
            return OffersByTableId(TableId::Weapons, *_tablesManager, *_billing);
        case OfferType::Special:
            return SpecialOffers(*_billing, *_tablesManager);
        case OfferType::Consumables:
            return OffersByMaxCount(mostConsumables, *_tablesManager, *_billing);
    }
    return OffersByDefault();
}

void SpecialOffersTab::FillOffers() {
    auto offers = GetOrderedOffers(Select(_offerService->GetCurrentPersonalOffers(), *_billing, FindOffersPredicate),
                                   *_billing, TabType);
    // The index refers to the filtered and ordered list, the same one the scroll receives. Without
    // a chosen offer it is 0.
    _offerScroll->UpdateOffers(offers, _offer ? OffersScroll::IndexOf(*_offer, offers) : 0, TabType);
}

void SpecialOffersTab::OnFrame() {
    if (_store.HasJustOpened(*_billing)) FillOffers();
}

}  // namespace Corvane::Falvora::UI
