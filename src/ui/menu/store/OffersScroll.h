#pragma once

#include "ui/menu/store/OfferPager.h"
#include "ui/menu/store/SpecialOfferElement.h"

namespace Corvane::Falvora::UI {

class SpecialOffersTab;

/// Large cards of special offers, one below the other.
class OffersScroll : public OfferPager {
public:
    using Base = OfferPager;
    static void Describe(Type<OffersScroll>& type);

    /// `onFocus` is the card to which it glides; -1 for none.
    void UpdateOffers(const SpecialOfferList& specialOffers, int onFocus, OfferType type);
    /// -1 if it isn't among them.
    static int IndexOf(const SpecialOffer& offer, const SpecialOfferList& offers);

private:
    float Progress() const override;
    void SetProgress(float progress) override;

    Ref<SpecialOfferElement> _offerWidget;
    Ref<SceneObject> _offersScroll, _noOffers;
    Ref<SpecialOffersTab> _currentTab;  // through whose offers the details leaf; none: through all
};

}  // namespace Corvane::Falvora::UI
