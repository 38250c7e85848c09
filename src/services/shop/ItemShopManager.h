#pragma once

#include <map>
#include <optional>

#include "data/GameServerInterfaces.h"
#include "data/items/Merchandise.h"
#include "data/profile/PlayerProfile.h"
#include "data/shop/ShopPurchaseData.h"
#include "data/tables/ShopOfferTable.h"
#include "data/tables/TablesManager.h"
#include "services/analytics/AnalyticsService.h"
#include "ui/framework/UiStateManagersContainer.h"

namespace Corvane::Falvora::Services {

/// What is on sale for game currency, and the buying of it. Offers that are hidden can be bought, but are in no list.
class ItemShopManager : public Tracked {
public:
    using OfferRef = std::shared_ptr<const ShopOffer>;
    using OfferList = std::vector<OfferRef>;

    ItemShopManager(AnalyticsService& analytics, TablesManager& tables, ShopOfferTable& shopOffers,
                    PlayerProfile& profile, IStaticDataAccessor& staticData, IShopAccessor& server,
                    UiStateManagersContainer& stateManagers);

    const OfferList& ItemShopOffers() const { return _staticData.ItemShopOffers(); }
    /// None if there is no such offer; hidden ones are found, too.
    OfferRef GetOfferById(int offerId) const;
    /// Of one kind of item.
    OfferList GetAllOffers(TableId table) const;
    OfferList GetAllAircraftOffers() const { return GetAllOffers(TableId::Aircrafts); }
    OfferList GetAllWeaponOffers() const { return GetAllOffers(TableId::Weapons); }

    // With models of the items as the buyer gets them.
    std::vector<Merchandise<Aircraft>> GetAllAircraftMerchandises() const;
    /// Of those weapons that are on sale.
    std::vector<Merchandise<Weapon>> GetAllWeaponMerchandises(const std::vector<int>& keys) const;
    /// Kits are sold one after the other. None when the player has them all.
    std::optional<Merchandise<Kit>> GetActualKitMerchandise();
    /// None for what is no aircraft, weapon, cosmetic or kit. No `Item` if it isn't a T.
    template <class T>
    std::optional<Merchandise<T>> GetMerchandise(const OfferRef& offer) const {
        auto item = MakeItem(*offer);
        if (!item) return std::nullopt;
        return Merchandise<T>{std::dynamic_pointer_cast<T>(item), offer};
    }
    /// None if the item isn't on sale.
    template <class T>
    std::optional<Merchandise<T>> GetMerchandise(int itemKey) const {
        for (auto& offer : ItemShopOffers()) {
            if (!offer->IsHidden && GetItemKey(*offer) == itemKey) return GetMerchandise<T>(offer);
        }
        return std::nullopt;
    }

    /// What the server has confirmed; none once nobody needs to wait for that any longer. After a loss the next profile
    /// may confirm it still.
    using PurchaseHandler = Callback<const std::shared_ptr<ShopPurchaseData>&>;
    /// `meta` is the item to which the new one shall belong, or how many are bought.
    void BuyOffer(const ShopOffer& offer, std::optional<int> meta = std::nullopt, PurchaseHandler onEnded = {});
    template <class T>
    void Buy(const Merchandise<T>& merchandise, std::optional<int> meta = std::nullopt, PurchaseHandler onEnded = {}) {
        BuyOffer(*merchandise.Offer, meta, onEnded);
    }
    /// Who asks for just this once more gets no second one.
    bool IsBuying(const ShopOffer& offer, std::optional<int> meta = std::nullopt) const {
        return _server.IsBuying(offer.Key, meta);
    }
    /// A purchase that began here is confirmed.
    Event<const std::shared_ptr<ShopPurchaseData>&> OnShopPurchase;

private:
    struct Purchase {
        ShopOffer offer;
        std::optional<int> meta;
        PurchaseHandler onEnded;
        int newestItem;  // that he had before it
        int otherPointsBefore;
    };

    void Conclude(const Purchase& purchase, Outcome outcome);
    std::shared_ptr<ShopPurchaseData> FindInProfile(const Purchase& purchase);
    /// The upgrade points of that kind that he hasn't bought here, as far as it is known.
    int OtherPoints(const ShopOffer& offer);
    void ReportPurchase(const ShopOffer& offer);

    /// None if the server has forgotten to tell.
    const OfferItem* FindContent(const ShopOffer& offer) const;
    int GetItemKey(const ShopOffer& offer) const;
    TableId GetTable(const ShopOffer& offer) const;
    std::shared_ptr<ItemModel> MakeItem(const ShopOffer& offer) const;
    /// The id of the player's first copy of what it sells that is newer than this item; 0 if he has none.
    int FindCopyAfter(const ShopOffer& offer, int itemId) const;

    AnalyticsService& _analytics;
    TablesManager& _tables;
    ShopOfferTable& _shopOffers;
    PlayerProfile& _profile;
    IStaticDataAccessor& _staticData;
    IShopAccessor& _server;
    UiStateManagersContainer& _stateManagers;

    std::shared_ptr<ShopPurchaseData> _confirmation;  // the server's last; the outcome tells whose it is
    int _newestSold = 0;                              // the server numbers all items in the order in which he gets them
    std::map<int, int> _pointsSold;                   // by kind
    std::optional<OfferList> _cachedKitOffers;        // in the order in which they are sold
};

}  // namespace Corvane::Falvora::Services
