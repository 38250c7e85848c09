#pragma once

#include <functional>

#include "data/shop/IBilling.h"
#include "data/shop/SpecialOffer.h"
#include "data/tables/TablesManager.h"

namespace Corvane::Falvora::UI {

/// The kinds of special offers. The bank has a tab for each.
enum class OfferType { Aircrafts = 0, Weapons = 1, Special = 2, Consumables = 3 };

using SpecialOfferList = std::vector<std::shared_ptr<SpecialOffer>>;
using OfferPredicate = std::function<bool(const SpecialOffer&)>;

/// Which offers a tab shows, and in which order. What is given the billing throws for an offer that the catalogue
/// lacks: take the offers through `Select`.
namespace OffersFilterMethods {

/// It belongs to an event, has an armed aircraft, or more than two rewards; and it hasn't expired.
bool IsSpecial(const SpecialOffer& specialOffer, const IBilling& billing, const TablesManager& tablesManager);
OfferType GetOfferType(const SpecialOffer& offer, const TablesManager& tablesManager, const IBilling& billing);

// None of these accepts an offer that has expired.
OfferPredicate OffersByTableId(TableId id, const TablesManager& tablesManager, const IBilling& billing);
OfferPredicate SpecialOffers(const IBilling& billing, const TablesManager& tablesManager);
OfferPredicate OffersByMaxCount(int maxCount, const TablesManager& tablesManager, const IBilling& billing);
OfferPredicate OffersByDefault();
OfferPredicate OffersByCount(int count);
/// Some time is left of it.
bool IsRunning(const SpecialOffer& offer);

/// The catalogue has its product, and it has rewards. If not, the log says so.
bool CanBeSold(const SpecialOffer& offer, const IBilling& billing);
/// Those that can be sold and are accepted, in their order.
SpecialOfferList Select(SpecialOfferList offers, const IBilling& billing, const OfferPredicate& predicate);
SpecialOfferList GetOrderedOffers(SpecialOfferList offers, const IBilling& billing, OfferType type);

bool IsItemOf(const Reward& reward, TableId table, const TablesManager& tables);
/// As it is offered; none if the reward is no aircraft.
std::shared_ptr<Aircraft> AircraftOf(const Reward& reward, const TablesManager& tables);
/// What the offer's first aircraft carries, in the order of its slots.
RewardList MountedWeapons(const SpecialOffer& offer, const TablesManager& tables);

}  // namespace OffersFilterMethods

}  // namespace Corvane::Falvora::UI
