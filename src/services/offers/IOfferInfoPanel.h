#pragma once

#include "data/shop/SpecialOffer.h"

namespace Corvane::Falvora::UI {

/// The panel `OfferInfo`, as far as it announces a special offer in front of the menu.
class IOfferInfoPanel {
public:
    virtual ~IOfferInfoPanel() = default;
    virtual bool PopupIsShown() const = 0;
    virtual void SetupElementPopup(const std::shared_ptr<SpecialOffer>& offer) = 0;
};

}  // namespace Corvane::Falvora::UI
