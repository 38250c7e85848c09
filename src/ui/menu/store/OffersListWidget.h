/*
 * Joins the pager with a row of cards, its circles and its drag detector. The row fills itself
 * whenever the object is enabled.
 */
#pragma once

#include "services/offers/OfferService.h"
#include "ui/menu/store/CirclesWidget.h"
#include "ui/menu/store/OfferPager.h"
#include "ui/menu/store/OfferScrollDetector.h"
#include "ui/menu/store/OfferWidget.h"

namespace Corvane::Falvora::UI {

/// The hub's carousel of special offers.
class OffersListWidget : public OfferPager {
public:
    using Base = OfferPager;
    static void Describe(Type<OffersListWidget>& type);
    void Init(IBilling& billing, OfferService& offerService);

    /// Nothing while it is hidden.
    void UpdateOffers(const SpecialOfferList& specialOffers, bool autoFocus);
    // Each card also calls this when its offer ends. It glides to the first card and restarts the
    // timer.
    void InitOfferElements() { UpdateOffers(_offerService->GetCurrentPersonalOffers(), true); }
    void FocusOn(int index, bool isAuto) override;

    // Init must come before this, as the service pointer is used unchecked.
    void OnEnable() override { InitOfferElements(); }

private:
    float Progress() const override;
    void SetProgress(float progress) override;

    Ref<OfferWidget> _offerWidget;
    Ref<CirclesWidget> _circles;
    Ref<OfferScrollDetector> _scrollDetector;
    IBilling* _billing = nullptr;
    OfferService* _offerService = nullptr;
};

}  // namespace Corvane::Falvora::UI
