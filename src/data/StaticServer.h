/*
 * Keeps the static data of one run and hands it out by const reference or pointer, so callers read
 * the loaded members directly. Each request names the member function that takes its answer, and
 * the loading moves from one such handler to the next, while the loading state tells outsiders how
 * far it has come. Until an answer has been stored, its getter gives an empty collection or a null
 * pointer, so readers have to wait for the state or check. The daily rewards stand apart from that
 * chain and have a failure handler of their own.
 */
#pragma once

#include "core/Initializable.h"
#include "core/settings/CoreSettings.h"
#include "data/IStaticDataAccessor.h"
#include "data/StaticGameConfig.h"
#include "data/StaticGameData.h"
#include "data/StaticItemsData.h"
#include "data/rewards/DailyReward.h"
#include "data/shop/InAppOffer.h"
#include "data/shop/ShopOffer.h"
#include "net/OrlantService.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Services {

/// Fetches the whole static data from the gateway, one answer after the other, and keeps it for the run. An answer that
/// doesn't come or doesn't fit ends the loading there; `Initialize` starts it anew.
class StaticServer : public Tracked, public IStaticDataAccessor, public Initializable {
public:
    // The addresses are paths without a host, since the gateways are resolved as a step of the
    // loading. This one ends in an open query, so a version has to be appended before it is
    // requested.
    static constexpr std::string_view GAME_CONFIG_URL = "/api?version=";
    static constexpr std::string_view ITEMS_URL = "/api/item";
    static constexpr std::string_view SHOP_URL = "/api/shop";
    static constexpr std::string_view DAILY_BONUS_URL = "/api/daily";
    static constexpr std::string_view INAPP_GOOGLE_URL = "/api/payment";
    static constexpr std::string_view INAPP_GOOGLE_FULL_ID_URL = "/api/payment/google/offers";
    static constexpr std::string_view GAME_DATA_URL = "/api/project";

    // Only stores the references and requests nothing, so the three services have to outlive this
    // object.
    StaticServer(OrlantService& orlant, CoreSettings& staticData, AnalyticsService& analytics)
        : _orlant(orlant), _staticData(staticData), _analytics(analytics) {}
    void Initialize() override;

    const Table<AircraftStaticData>& Planes() const override { return _items.planes; }
    const Table<WeaponStaticData>& Weapons() const override { return _items.weapons; }
    const Table<StructureStaticData>& Structures() const override { return _items.structures; }
    const Table<AirDefenceStaticData>& AirDefence() const override { return _items.airDefence; }
    const Table<MothershipStaticData>& Motherships() const override { return _items.motherships; }
    const Table<CosmeticsStaticData>& Cosmetics() const override { return _items.cosmetics; }
    const Table<TrapStaticData>& Traps() const override { return _items.traps; }
    const Table<KitStaticData>& Kits() const override { return _items.kits; }
    const Table<Model::UpgradePoints>& UpgradePoints() const override { return _items.upgradePoints; }
    // Null until the game config has been stored. The raw pointer shares no ownership, so it is
    // good only as long as the server keeps that config; the same goes for `GameData`.
    const StaticGameConfig* GameConfig() const override { return _gameConfig.get(); }
    const StaticGameData* GameData() const override { return _gameData.get(); }
    const List<ShopOffer>& ItemShopOffers() const override { return _shop.ItemShopOffers; }
    const List<ShopOffer>& ChestShopOffers() const override { return _shop.Chests; }
    const List<InAppOffer>& InAppOffers() const override { return _inAppOffers; }
    const std::vector<std::string>& FullInAppIdList() const override { return _fullInAppIdList; }
    StaticServerLoadingState LoadingState() const override { return _staticServerLoadingState; }
    const List<DailyReward>& DailyRewards() const override { return _dailyRewards; }
    const List<ShopOffer>& UpgradePointsOffers() const override { return _shop.UpgradePoints; }
    /// Changes of name and the like.
    const Dictionary<OtherOfferType, std::shared_ptr<const ShopOffer>>& OtherOffers() const {
        return _shop.OtherOffers;
    }
    /// For the event's money.
    const List<ShopOffer>& EventOffers() const { return _shop.EventPointsOffers; }

    /// The gateway refused a request, couldn't be reached, or answered what can't be understood.
    Event<OrlantStatus> OnOrlantError;

private:
    // The tables behind the getters from `Planes` to `UpgradePoints`, kept together as one member.
    struct Items {
        Table<AircraftStaticData> planes;
        Table<WeaponStaticData> weapons;
        Table<StructureStaticData> structures;
        Table<AirDefenceStaticData> airDefence;
        Table<MothershipStaticData> motherships;
        Table<CosmeticsStaticData> cosmetics;
        Table<TrapStaticData> traps;
        Table<KitStaticData> kits;
        Table<Model::UpgradePoints> upgradePoints;
    };
    using AnswerHandler = void (StaticServer::*)(const Json& data);

    // The handler is a pointer to a member function, so one method can serve all steps: the caller
    // gives the address and the method that takes the parsed answer.
    void Request(std::string url, AnswerHandler handler);
    void OnRequestFailed(const std::string& address, OrlantStatus status, const std::string& message);

    // The steps of the loading, in their order.
    void OnGatewaysResolved();
    void OnGameConfig(const Json& data);
    void OnItems(const Json& data);
    void OnShop(const Json& data);
    void OnInAppOffers(const Json& data);
    void OnProductIds(const Json& data);
    void OnGameData(const Json& data);
    // Nothing waits for these, and the game starts without them.
    void OnDailyRewards(const Json& data);
    // Has the same parameters as `OnRequestFailed` but is kept apart from it, because a failure
    // here must not end the loading.
    void OnDailyRewardsFailed(const std::string& address, OrlantStatus status, const std::string& message);

    // Holds this first value until a step of the loading moves it on.
    StaticServerLoadingState _staticServerLoadingState = StaticServerLoadingState::OrlantInitializing;
    Items _items;
    StaticShopOffersData _shop;
    List<InAppOffer> _inAppOffers;
    List<DailyReward> _dailyRewards;
    std::vector<std::string> _fullInAppIdList;
    // Both pointers start as null, and the data behind them can't be changed through them.
    std::shared_ptr<const StaticGameConfig> _gameConfig;
    std::shared_ptr<const StaticGameData> _gameData;

    OrlantService& _orlant;
    CoreSettings& _staticData;
    AnalyticsService& _analytics;
};

}  // namespace Corvane::Falvora::Services
