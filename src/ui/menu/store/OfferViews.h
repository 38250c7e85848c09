#pragma once

#include "core/LeaklessString.h"
#include "ui/menu/store/OffersFilterMethods.h"

namespace Corvane::Falvora::UI {

/// What all views of something that costs real money write and show alike.
namespace OfferViews {

/// Its rewards, and the weapons that its aircraft carries.
RewardList Tiles(const SpecialOffer& offer, const TablesManager& tables);
std::string Title(const InAppOffer& product);
/// "ERR" as long as the store names none.
std::string Price(const InAppOffer& product, const IBilling& billing);
/// Before the discount.
std::string OldPrice(const InAppOffer& product, const IBilling& billing);
std::string Discount(const InAppOffer& product);

/// Writes the time that is left into a text, whenever it changes.
class Countdown {
public:
    void Start(DateTime end) { _end = end, _secondsLeft.reset(); }
    DateTime End() const { return _end; }
    /// In whole steps of so many seconds. Gives the seconds that it shows, which stop at 0.
    int64_t Show(Text& text, int step = 1);

private:
    DateTime _end;
    std::optional<int64_t> _secondsLeft;
    LeaklessString _timeString;
};

/// Tells a view when to fill itself anew, because the store's prices have come.
class StoreWatch {
public:
    bool HasJustOpened(const IBilling& billing) {
        return billing.State() == IStore::State::Initialized && !std::exchange(_isOpen, true);
    }

private:
    bool _isOpen = false;
};

}  // namespace OfferViews

}  // namespace Corvane::Falvora::UI
