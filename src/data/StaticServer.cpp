#include "data/StaticServer.h"

#include <unordered_set>

#include "core/json/JsonMappingExtension.h"
#include "core/settings/ControlSettings.h"
#include "engine/base/Log.h"

namespace Corvane::Falvora::Services {

namespace {

/// Refuses keys that stand for two things, which the tables couldn't tell apart.
class StaticKeyCheck {
public:
    explicit StaticKeyCheck(std::string_view what) : _what(what) {}

    void Add(int key) {
        if (!_keys.insert(key).second) throw ArgumentError(_what + " " + std::to_string(key) + " is there twice");
    }
    template <class List, class Record>
    void AddAll(const List& list, int Record::* key) {
        for (auto& entry : list) Add((*entry).*key);
    }

private:
    std::string _what;
    std::unordered_set<int> _keys;
};

/// For answers that the game can't start without.
template <class T>
std::shared_ptr<T> ReadStaticAnswer(const Json& data) {
    auto answer = JsonMappingExtension::Deserialize<std::shared_ptr<T>>(data);
    if (!answer) throw ArgumentError("The answer is empty");
    return answer;
}

}  // namespace

void StaticServer::Initialize() {
    _staticServerLoadingState = StaticServerLoadingState::OrlantInitializing;
    _orlant.Initialize({this, &StaticServer::OnGatewaysResolved}, {this, &StaticServer::OnRequestFailed});
}

void StaticServer::Request(std::string url, AnswerHandler handler) {
    // A handler that throws also ends in OnRequestFailed; the log tells why.
    _orlant.Get(url, {this, handler}, {this, &StaticServer::OnRequestFailed});
}

void StaticServer::OnRequestFailed(const std::string& address, OrlantStatus status, const std::string& message) {
    Log::Error("INVOKE ERROR " + EnumToText(status) + " from " + address + ": " + message);
    OnOrlantError(status);
}

void StaticServer::OnDailyRewardsFailed(const std::string&, OrlantStatus, const std::string& message) {
    Log::Error("There is no list of daily rewards: " + message);
}

void StaticServer::OnGatewaysResolved() {
    _staticServerLoadingState = StaticServerLoadingState::LoadingItems;
    _analytics.LoadingStep(AnalyticsLoadingStep::GATEWAYS_RESOLVED);
    Request(std::string(GAME_CONFIG_URL) + _staticData.Version, &StaticServer::OnGameConfig);
}

void StaticServer::OnGameConfig(const Json& data) {
    _gameConfig = ReadStaticAnswer<StaticGameConfig>(data);
    ControlSettings::DefaultFlipManeuver = _gameConfig->Project.EnableDefaultFlipDown;
    Request(std::string(ITEMS_URL), &StaticServer::OnItems);
}

void StaticServer::OnItems(const Json& data) {
    StaticItemsData answer(data);
    Items items;
    StaticKeyCheck keys("Item");
    auto addTo = [&keys](auto& table, auto& definitions) {
        for (auto& definition : definitions) {
            keys.Add(definition->Key);
            table.Add(definition->Key, definition);
        }
    };
    addTo(items.planes, answer.Planes);
    addTo(items.weapons, answer.Guns);
    addTo(items.weapons, answer.Bombs);
    addTo(items.weapons, answer.Missiles);
    addTo(items.weapons, answer.Rockets);
    addTo(items.cosmetics, answer.Cosmetics);
    addTo(items.structures, answer.Structures);
    addTo(items.airDefence, answer.AirDefence);
    addTo(items.motherships, answer.Motherships);
    addTo(items.traps, answer.Traps);
    addTo(items.kits, answer.Kits);
    for (auto& points : answer.UpgradePoints) items.upgradePoints.Add(points->Key, points);
    _items = std::move(items);

    _staticServerLoadingState = StaticServerLoadingState::LoadingShopOffers;
    Request(std::string(SHOP_URL), &StaticServer::OnShop);
    _orlant.Get(std::string(DAILY_BONUS_URL), {this, &StaticServer::OnDailyRewards},
                {this, &StaticServer::OnDailyRewardsFailed});
}

void StaticServer::OnShop(const Json& data) {
    _shop = *ReadStaticAnswer<StaticShopOffersData>(data);
    _staticServerLoadingState = StaticServerLoadingState::LoadingInAppOffers;
    Request(std::string(INAPP_GOOGLE_URL), &StaticServer::OnInAppOffers);
}

void StaticServer::OnDailyRewards(const Json& data) {
    _dailyRewards = JsonMappingExtension::Deserialize<List<DailyReward>>(data);
}

void StaticServer::OnInAppOffers(const Json& data) {
    _inAppOffers.clear();
    if (!data.IsNone()) _inAppOffers = JsonMappingExtension::Deserialize<List<InAppOffer>>(data);
    Request(std::string(INAPP_GOOGLE_FULL_ID_URL), &StaticServer::OnProductIds);
}

void StaticServer::OnProductIds(const Json& data) {
    _fullInAppIdList.clear();
    if (!data.IsNone()) _fullInAppIdList = JsonMappingExtension::Deserialize<std::vector<std::string>>(data);
    Request(std::string(GAME_DATA_URL), &StaticServer::OnGameData);
}

void StaticServer::OnGameData(const Json& data) {
    auto gameData = ReadStaticAnswer<StaticGameData>(data);
    StaticKeyCheck("Chest").AddAll(gameData->ChestTemplates, &ChestTemplate::Key);
    StaticKeyCheck("Item offer").AddAll(gameData->ItemOffersData, &OfferData::RewardKey);
    _gameData = std::move(gameData);

    _staticServerLoadingState = StaticServerLoadingState::Done;
    _analytics.LoadingStep(AnalyticsLoadingStep::STATIC_DATA_LOADED);
    SetInitialized();
}

}  // namespace Corvane::Falvora::Services
