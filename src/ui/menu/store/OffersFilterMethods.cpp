/*
 * Sorts offers into kinds and builds the predicates that choose them for a list, with expiry
 * measured against the server's clock. IsSpecial is the pivot: the predicates by table and by
 * maximum count refuse what it accepts, so a special offer doesn't turn up among the plain ones
 * too. Select is the way in, as it removes what has no product or no rewards; the kind checks look
 * up that product.
 */
#include "ui/menu/store/OffersFilterMethods.h"

#include <algorithm>

#include "core/ServerUtcTime.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "ui/framework/ShopViewSettings.h"

namespace Corvane::Falvora::UI::OffersFilterMethods {

namespace {

// Three rewards make an offer special, two don't by themselves.
constexpr int MostPlainRewards = 2;

bool IsExpired(const SpecialOffer& offer) {
    // Strict, as is IsRunning: at the exact moment of its end an offer is neither expired nor
    // running.
    return offer.ExpirationDate() < ServerUtcTime::Now();
}

bool HasItems(const SpecialOffer& offer) {
    return std::ranges::any_of(offer.Rewards, [](auto& reward) { return reward->RewardType == RewardType::Item; });
}

bool NamesKeyOf(const SpecialOffer& offer, TableId table, const TablesManager& tables) {
    return std::ranges::any_of(offer.Rewards,
                               [&](auto& reward) { return tables.GetTableIdForItem(reward->TypeValue()) == table; });
}

RewardList WeaponsOf(const std::shared_ptr<Aircraft>& aircraft) {
    RewardList weapons;
    // Lets callers pass on the result of AircraftOf unchecked.
    if (!aircraft) return weapons;
    for (auto& [slot, weapon] : aircraft->Weapons) {
        // Empty slots are skipped, so the list can be shorter than the row of slots.
        if (weapon) weapons.push_back(std::make_shared<Reward>(*weapon));
    }
    return weapons;
}

}  // namespace

bool IsItemOf(const Reward& reward, TableId table, const TablesManager& tables) {
    return reward.RewardType == RewardType::Item && tables.GetTableIdForItem(reward.TypeValue()) == table;
}

std::shared_ptr<Aircraft> AircraftOf(const Reward& reward, const TablesManager& tables) {
    if (!IsItemOf(reward, TableId::Aircrafts, tables)) return nullptr;
    // The reward's own item data wins; without it the item is made from the key alone.
    return tables.AirctaftTable().GetDefaultAircraft(reward.ItemData.value_or(OfferItem(reward.TypeValue())));
}

RewardList MountedWeapons(const SpecialOffer& offer, const TablesManager& tables) {
    for (auto& reward : offer.Rewards) {
        // The first aircraft decides even if it is unarmed; those behind it aren't looked at.
        if (auto aircraft = AircraftOf(*reward, tables)) return WeaponsOf(aircraft);
    }
    return {};
}

// ---- kinds ----

bool IsSpecial(const SpecialOffer& specialOffer, const IBilling& billing, const TablesManager& tablesManager) {
    auto product = BillingExtensions::FindSpecialOffer(billing, specialOffer.OfferId);
    if (IsExpired(specialOffer)) return false;
    // The prefix counts anywhere in the product's id, not just at its start.
    return product->InappId.find(ShopViewSettings::EVENT_PREFIX) != std::string::npos ||
           !MountedWeapons(specialOffer, tablesManager).empty() || std::ssize(specialOffer.Rewards) > MostPlainRewards;
}

OfferType GetOfferType(const SpecialOffer& offer, const TablesManager& tablesManager, const IBilling& billing) {
    // The first match wins: a plain offer with an unarmed aircraft and a weapon is Aircrafts.
    // IsSpecial refuses expired offers, so for them the rewards decide.
    if (IsSpecial(offer, billing, tablesManager)) return OfferType::Special;
    if (!HasItems(offer)) return OfferType::Consumables;
    if (NamesKeyOf(offer, TableId::Aircrafts, tablesManager)) return OfferType::Aircrafts;
    return NamesKeyOf(offer, TableId::Weapons, tablesManager) ? OfferType::Weapons : OfferType::Consumables;
}

OfferPredicate OffersByTableId(TableId id, const TablesManager& tablesManager, const IBilling& billing) {
    // The predicate keeps references to the tables and the billing, so it must not outlive them.
    return [id, &tablesManager, &billing](const SpecialOffer& offer) {
        auto fits = [&](auto& reward) {
            // IsSpecial has looked at the first aircraft only; this also refuses an armed one
            // behind it. Other items give no aircraft and so pass this part.
            return IsItemOf(*reward, id, tablesManager) && WeaponsOf(AircraftOf(*reward, tablesManager)).empty();
        };
        return !IsExpired(offer) && !IsSpecial(offer, billing, tablesManager) &&
               std::ranges::all_of(offer.Rewards, fits);
    };
}

OfferPredicate SpecialOffers(const IBilling& billing, const TablesManager& tablesManager) {
    return [&billing, &tablesManager](const SpecialOffer& offer) { return IsSpecial(offer, billing, tablesManager); };
}

OfferPredicate OffersByMaxCount(int maxCount, const TablesManager& tablesManager, const IBilling& billing) {
    return [maxCount, &tablesManager, &billing](const SpecialOffer& offer) {
        // A maxCount above 2 lets nothing more through, because IsSpecial already claims offers
        // with three or more rewards.
        return !IsExpired(offer) && std::ssize(offer.Rewards) <= maxCount &&
               !IsSpecial(offer, billing, tablesManager) && !HasItems(offer);
    };
}

OfferPredicate OffersByDefault() {
    return [](const SpecialOffer& offer) { return !IsExpired(offer); };
}

OfferPredicate OffersByCount(int count) {
    // Strictly more: a count of 2 accepts three rewards, but not two.
    return [count](const SpecialOffer& offer) { return !IsExpired(offer) && std::ssize(offer.Rewards) > count; };
}

bool IsRunning(const SpecialOffer& offer) {
    return offer.ExpirationDate() > ServerUtcTime::Now();
}

// ---- lists ----

bool CanBeSold(const SpecialOffer& offer, const IBilling& billing) {
    bool hasProduct = std::ranges::any_of(billing.Offers(), [&](auto& product) {
        return product->Type == InAppType::Offer && product->Value == offer.OfferId;
    });
    if (hasProduct && !offer.Rewards.empty()) return true;
    Log::Warning("Special offer " + std::to_string(offer.OfferId) + " is left out: it has no product or no rewards");
    return false;
}

SpecialOfferList Select(SpecialOfferList offers, const IBilling& billing, const OfferPredicate& predicate) {
    // CanBeSold comes first, so that the predicate isn't called for an offer whose product can't
    // be found.
    std::erase_if(offers, [&](auto& offer) { return !CanBeSold(*offer, billing) || !predicate(*offer); });
    return offers;
}

SpecialOfferList GetOrderedOffers(SpecialOfferList offers, const IBilling& billing, OfferType type) {
    std::ranges::stable_sort(offers, {}, [&](auto& offer) {
        // Consumables go by type order and then by price, the other kinds by price alone. A
        // consumable of order 1 at price 5 thus comes before one of order 2 at price 1. Equal
        // offers keep their order, as the sort is stable.
        return std::pair(type == OfferType::Consumables ? offer->GetTypeOrtder() : 0, offer->GetPrice(billing));
    });
    return offers;
}

}  // namespace Corvane::Falvora::UI::OffersFilterMethods
