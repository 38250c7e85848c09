#include "services/shop/ItemShopManager.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::Services {

ItemShopManager::ItemShopManager(AnalyticsService& analytics, TablesManager& tables, ShopOfferTable& shopOffers,
                                 PlayerProfile& profile, IStaticDataAccessor& staticData, IShopAccessor& server,
                                 UiStateManagersContainer& stateManagers)
    : _analytics(analytics),
      _tables(tables),
      _shopOffers(shopOffers),
      _profile(profile),
      _staticData(staticData),
      _server(server),
      _stateManagers(stateManagers) {
    _server.OnShopPurchase.Subscribe(this,
                                     [this](const std::shared_ptr<ShopPurchaseData>& data) { _confirmation = data; });
}

// ---- what is on sale ----

const OfferItem* ItemShopManager::FindContent(const ShopOffer& offer) const {
    auto* content = _shopOffers.OfferDataPerKey.Find(offer.ItemKey);
    return content ? content->get() : nullptr;
}

int ItemShopManager::GetItemKey(const ShopOffer& offer) const {
    const OfferItem* content = FindContent(offer);
    return content ? content->ItemKey : 0;
}

TableId ItemShopManager::GetTable(const ShopOffer& offer) const {
    const OfferItem* content = FindContent(offer);
    return content ? _tables.GetTableIdForItem(content->ItemKey) : TableId::None;
}

int ItemShopManager::FindCopyAfter(const ShopOffer& offer, int itemId) const {
    int first = 0;
    for (auto& item : _profile.Items()) {
        const bool isNew = item->Key == GetItemKey(offer) && item->Id > itemId;
        if (isNew && (first == 0 || item->Id < first)) first = item->Id;
    }
    return first;
}

std::shared_ptr<ItemModel> ItemShopManager::MakeItem(const ShopOffer& offer) const {
    TableId table = GetTable(offer);
    switch (table) {
        case TableId::Aircrafts:
            return _tables.AirctaftTable().GetDefaultAircraft(*FindContent(offer));
        case TableId::Weapons:
            return _tables.WeaponTable().GetDefaultWeapon(GetItemKey(offer));
        case TableId::Cosmetics:
            return _tables.CosmeticTable().GetDefaultCosmetics(GetItemKey(offer));
        case TableId::Kits:
            return _tables.KitTable().GetDefaultKit(GetItemKey(offer));
        default:
            Log::Error("Unexpected tableId: " + EnumToText(table));
            return nullptr;
    }
}

ItemShopManager::OfferRef ItemShopManager::GetOfferById(int offerId) const {
    auto offer = std::ranges::find(ItemShopOffers(), offerId, [](const OfferRef& each) { return each->Key; });
    return offer == ItemShopOffers().end() ? nullptr : *offer;
}

ItemShopManager::OfferList ItemShopManager::GetAllOffers(TableId table) const {
    OfferList offers;
    std::ranges::copy_if(ItemShopOffers(), std::back_inserter(offers),
                         [&](const OfferRef& offer) { return !offer->IsHidden && GetTable(*offer) == table; });
    return offers;
}

std::vector<Merchandise<Aircraft>> ItemShopManager::GetAllAircraftMerchandises() const {
    std::vector<Merchandise<Aircraft>> merchandises;
    for (auto& offer : GetAllAircraftOffers()) {
        if (auto merchandise = GetMerchandise<Aircraft>(offer)) merchandises.push_back(*merchandise);
    }
    return merchandises;
}

std::vector<Merchandise<Weapon>> ItemShopManager::GetAllWeaponMerchandises(const std::vector<int>& keys) const {
    std::vector<Merchandise<Weapon>> merchandises;
    for (auto& offer : GetAllWeaponOffers()) {
        if (!std::ranges::count(keys, GetItemKey(*offer))) continue;
        if (auto merchandise = GetMerchandise<Weapon>(offer)) merchandises.push_back(*merchandise);
    }
    return merchandises;
}

std::optional<Merchandise<Kit>> ItemShopManager::GetActualKitMerchandise() {
    if (!_cachedKitOffers) {
        _cachedKitOffers = GetAllOffers(TableId::Kits);
        std::ranges::sort(*_cachedKitOffers, {}, [](const OfferRef& offer) {
            return std::tuple(offer->RequiredLevel, offer->Currency, offer->Price, offer->Key);
        });
    }
    size_t owned = _profile.Kits().size();
    if (owned >= _cachedKitOffers->size()) return std::nullopt;
    return GetMerchandise<Kit>((*_cachedKitOffers)[owned]);
}

// ---- buying ----

void ItemShopManager::BuyOffer(const ShopOffer& offer, std::optional<int> meta, PurchaseHandler onEnded) {
    Purchase purchase{offer, meta, std::move(onEnded), 0, OtherPoints(offer)};
    for (auto& item : _profile.Items()) purchase.newestItem = std::max(purchase.newestItem, item->Id);
    const OutcomeHandler onOutcome(this, [this, purchase](Outcome outcome) { Conclude(purchase, outcome); });
    if (meta) {
        _server.BuyOffer(offer.Key, *meta, onOutcome);
    } else {
        _server.BuyOffer(offer.Key, onOutcome);
    }
}

void ItemShopManager::Conclude(const Purchase& purchase, Outcome outcome) {
    std::shared_ptr<ShopPurchaseData> confirmation;
    if (outcome == Outcome::Answered) confirmation = std::exchange(_confirmation, nullptr);
    if (outcome == Outcome::InProfile) confirmation = FindInProfile(purchase);
    if (confirmation) {
        _newestSold = std::max(_newestSold, confirmation->ItemId);
        if (FindContent(purchase.offer)) {
            ReportPurchase(purchase.offer);
        } else {
            _pointsSold[purchase.offer.ItemKey] += purchase.meta.value_or(0);
        }
        OnShopPurchase(confirmation);
    }
    if (confirmation || outcome != Outcome::InProfile) purchase.onEnded(confirmation);
}

std::shared_ptr<ShopPurchaseData> ItemShopManager::FindInProfile(const Purchase& purchase) {
    const ShopOffer& offer = purchase.offer;
    const int copy = FindCopyAfter(offer, std::max(purchase.newestItem, _newestSold));
    const bool sellsPoints = purchase.meta && !FindContent(offer);
    const bool hasPoints = sellsPoints && OtherPoints(offer) >= purchase.otherPointsBefore + *purchase.meta;
    if (copy == 0 && !hasPoints) return nullptr;
    return std::make_shared<ShopPurchaseData>(
        ShopPurchaseData{.OfferId = offer.Key, .ItemKey = offer.ItemKey, .ItemId = copy});
}

int ItemShopManager::OtherPoints(const ShopOffer& offer) {
    return _profile.UpgradePointsCount(offer.ItemKey) - _pointsSold[offer.ItemKey];
}

void ItemShopManager::ReportPurchase(const ShopOffer& offer) {
    auto merchandise = GetMerchandise<ItemModel>(std::make_shared<const ShopOffer>(offer));
    if (!merchandise) return;
    UiPanel screen = UiPanel::Undefined;
    if (const UiStateManager* panels = _stateManagers.ActualStateManager()) {
        // Who lacked the money has been to the bank in between.
        screen = panels->CurrentState() == UiPanel::Bank ? panels->PreviousState() : panels->CurrentState();
    }
    _analytics.ReportPurchase(*merchandise, GetTable(offer), EnumToText(screen));
}

}  // namespace Corvane::Falvora::Services
