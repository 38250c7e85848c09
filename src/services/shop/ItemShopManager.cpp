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
    _server.OnShopPurchase.Subscribe(this, &ItemShopManager::OnShopPurchaseEvent);
    _server.OnError.Subscribe(this, &ItemShopManager::OnServerError);
    _profile.OnUpdated.Subscribe(this, &ItemShopManager::ConfirmLostPurchases);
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

void ItemShopManager::BuyOffer(const ShopOffer& offer, std::optional<int> meta) {
    const bool isRepeated = std::ranges::any_of(_purchaseInProgress, [&](const Purchase& purchase) {
        return purchase.offer.Key == offer.Key && purchase.meta == meta && !purchase.isInDoubt;
    });
    int newestItem = 0;
    for (auto& item : _profile.Items()) newestItem = std::max(newestItem, item->Id);
    // One answer serves an impatient second press, too.
    if (!isRepeated) _purchaseInProgress.push_back({offer, meta, newestItem});
    if (meta) {
        _server.BuyOffer(offer.Key, *meta);
    } else {
        _server.BuyOffer(offer.Key);
    }
}

void ItemShopManager::OnShopPurchaseEvent(const std::shared_ptr<ShopPurchaseData>& data) {
    auto found = std::ranges::find(_purchaseInProgress, data->OfferId,
                                   [](const Purchase& purchase) { return purchase.offer.Key; });
    if (found == _purchaseInProgress.end()) return;  // somebody else has bought it
    ShopOffer offer = found->offer;
    _purchaseInProgress.erase(found);

    if (FindContent(offer)) ReportPurchase(offer);
    OnShopPurchase(data);
}

/// The server answers in order, so a refusal is for the oldest. With the connection the answers to all are lost.
void ItemShopManager::OnServerError(VessikError code, const std::string&) {
    const bool isLoss = LosesAnswers(code), isRefusal = RefusesPurchase(code) && code != VessikError::CanNotOpenChest;
    if ((!isLoss && !isRefusal) || _purchaseInProgress.empty()) return;
    std::vector<Purchase> failed = _purchaseInProgress;
    if (isLoss) {
        for (Purchase& purchase : _purchaseInProgress) purchase.isInDoubt = true;
    } else {
        _purchaseInProgress.erase(_purchaseInProgress.begin());
        failed.resize(1);
    }
    for (const Purchase& purchase : failed) OnPurchaseFailed(purchase.offer.Key);
}

/// The server numbers the player's items in the order in which he gets them. What he has bought since the loss is still
/// to be answered.
void ItemShopManager::ConfirmLostPurchases() {
    const auto firstSince = std::ranges::find(_purchaseInProgress, false, &Purchase::isInDoubt);
    const std::vector<Purchase> inDoubt(_purchaseInProgress.begin(), firstSince);
    _purchaseInProgress.erase(_purchaseInProgress.begin(), firstSince);
    int counted = 0;
    for (const Purchase& lost : inDoubt) {
        const int copy = FindCopyAfter(lost.offer, std::max(lost.newestItem, counted));
        if (copy == 0) continue;
        counted = copy;
        ReportPurchase(lost.offer);
        OnShopPurchase(std::make_shared<ShopPurchaseData>(
            ShopPurchaseData{.OfferId = lost.offer.Key, .ItemKey = lost.offer.ItemKey, .ItemId = copy}));
    }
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
