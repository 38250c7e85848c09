/*
 * Shows the running offers at once from what the service already holds, then again when its answer
 * arrives. An offer kept by FillOffer waits for that answer, because the other refills pass no
 * focus.
 */
#include "ui/menu/store/OffersPanel.h"

namespace Corvane::Falvora::UI {

void OffersPanel::Describe(Type<OffersPanel>& type) {
    using Self = OffersPanel;
    type.Fields<&Self::_offerScroll>();
}

void OffersPanel::Init(OfferService& offerService, IBilling& billing) {
    _offerService = &offerService;
    _billing = &billing;
    offerService.SpecialOffersReceived.Subscribe(this, &OffersPanel::UpdateOffers);
}

void OffersPanel::Show(bool animated) {
    Base::Show(animated);
    ShowOffers(nullptr);
    _offerService->SendSpecialOfferRequest();
}

void OffersPanel::OnFrame() {
    if (_store.HasJustOpened(*_billing)) ShowOffers(nullptr);
}

void OffersPanel::UpdateOffers() {
    // Clears _offer while passing it on, so that later answers don't glide to it again.
    ShowOffers(std::exchange(_offer, nullptr));
}

void OffersPanel::ShowOffers(const std::shared_ptr<SpecialOffer>& focus) {
    using namespace OffersFilterMethods;
    SpecialOfferList offers = Select(_offerService->GetCurrentPersonalOffers(), *_billing, IsRunning);
    // The index is sought in the filtered list, since the cards follow that one.
    _offerScroll->UpdateOffers(offers, focus ? OffersScroll::IndexOf(*focus, offers) : -1, OfferType::Special);
}

}  // namespace Corvane::Falvora::UI
