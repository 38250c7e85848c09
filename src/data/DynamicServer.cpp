#include "data/DynamicServer.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <utility>

#include "core/ServerUtcTime.h"
#include "core/extensions/NumberExtensions.h"
#include "core/json/JsonMappingExtension.h"
#include "data/EventPeriod.h"
#include "data/profile/ProfileUpdatedData.h"
#include "data/quests/Quest.h"
#include "data/rewards/UserSessionReward.h"
#include "data/rooms/BattleRecords.h"
#include "data/rooms/RoomRecords.h"
#include "data/shop/ShopPurchaseData.h"
#include "data/shop/SpecialOffer.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Time.h"
#include "net/VessikAccess.h"
#include "net/VessikRequest.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Services {

namespace {

/// Over which link the battles of a room run. No other is left.
enum class TransportType { Taurel = 3 };

template <class T>
std::shared_ptr<T> ReadMessage(const Json& data) {
    auto message = JsonMappingExtension::Deserialize<std::shared_ptr<T>>(data);
    if (!message) throw ArgumentError("The message is empty");
    return message;
}

template <class T>
std::vector<std::shared_ptr<T>> ReadMessages(const Json& data) {
    return JsonMappingExtension::Deserialize<std::vector<std::shared_ptr<T>>>(data);
}

/// For what can't be taken for 0 or no text when it is missing.
template <class T>
T ReadNeeded(const Json& data, std::string_view key) {
    return JsonMappingExtension::Deserialize<T>(data[key]);
}

RewardList ReadRewards(const Json& data, RewardSource source) {
    auto rewards = ReadMessages<Reward>(data);
    for (auto& reward : rewards) reward->Source = source;
    return rewards;
}

int ColorByte(float value) {
    return int(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
}

}  // namespace

void DynamicServer::Init(VessikAccess& vessik, EventDispatcher& dispatcher, AnalyticsService& analytics) {
    _vessik = &vessik;
    _dispatcher = &dispatcher;
    _analytics = &analytics;
    vessik.OnResponse.Subscribe(this, &DynamicServer::OnVessikResponse);
    vessik.OnError.Subscribe(this, &DynamicServer::OnVessikError);
}

void DynamicServer::Initialize() {
    _dispatcher->Dispatch(InitializeEvent());
}

void DynamicServer::SetCryptoKey(const std::string& b64Key) {
    _vessik->SetCryptoKey(b64Key);
}

void DynamicServer::Authorize(const std::string& authKey, bool useMaxAttempts) {
    _vessik->Authorize(authKey, useMaxAttempts);
}

/// A connection that the server has hung up shows it as soon as something is sent.
bool DynamicServer::IsLostToo() {
    if (_vessik->State() != VessikConnectionState::Authorized) return _vessik->IsLostToo();
    RefreshProfile();
    return _vessik->State() != VessikConnectionState::Authorized || _vessik->IsLostToo();
}

void DynamicServer::Disconnect() {
    _vessik->SafeDisconnect();
}

// ---- commands ----

void DynamicServer::RefreshProfile() {
    _vessik->Send(VessikRequest::Command("User"));
}

void DynamicServer::UpdateUserProfile() {
    if (auto player = _cachedPlayer) OnUserProfileUpdated(player);
}

void DynamicServer::ChangeUserName(const std::string& username) {
    _vessik->Send(VessikRequest::Command("UserUsername").Parameter("username", username));
}

void DynamicServer::ChangeUserNameColor(const Color& newColor) {
    std::string color =
        FormatText("#{0:X2}{1:X2}{2:X2}", ColorByte(newColor.r), ColorByte(newColor.g), ColorByte(newColor.b));
    _vessik->Send(VessikRequest::Command("UserSetUsernameColor").Parameter("color", color));
}

void DynamicServer::SendEmail(const std::vector<std::string>& mails) {
    _vessik->Send(VessikRequest::Command("UserEmails").Parameter("emails", mails));
}

void DynamicServer::SetSlotContent(int parentItemId, int slotId, int childItemId) {
    _vessik->Send(VessikRequest::Command("UserItemSlotSet")
                      .Parameter("item_id", parentItemId)
                      .Parameter("slot_idx", slotId)
                      .Parameter("item_set_id", childItemId));
}

void DynamicServer::LockItemTo(int parentItemId, int childItemId) {
    _vessik->Send(VessikRequest::Command("UserItemLock")
                      .Parameter("lock_item_id", parentItemId)
                      .Parameter("item_id", childItemId));
}

void DynamicServer::SetEquipped(int itemId, bool equipped) {
    _vessik->Send(VessikRequest::Command("UserItemSetEquipped").Parameter("id", itemId).Parameter("status", equipped));
}

void DynamicServer::RequestItemUpgrade(int itemId, int upgradeIndex) {
    _vessik->Send(VessikRequest::Command("Enchant").Parameter("id", itemId).Parameter("stat", upgradeIndex));
}

void DynamicServer::RequestItemUpgrade(int itemId, int upgradeIndex, int pointsTypeId, OutcomeHandler onOutcome) {
    _vessik->Send(VessikRequest::Command("Upgrade")
                      .Parameter("upgrade_point_key", pointsTypeId)
                      .Parameter("id", itemId)
                      .Parameter("stat", upgradeIndex),
                  onOutcome);
}

void DynamicServer::SendTutorial(int step) {
    _vessik->Send(VessikRequest::Command("Tutorial").Parameter("step", step));
}

void DynamicServer::SendProgressMarker(int step) {
    _vessik->Send(VessikRequest::Command("ProgressMarker").Parameter("step", step));
}

static VessikRequest ShopBuy(int offerId, std::optional<int> meta) {
    VessikRequest request = VessikRequest::Command("ShopBuy").Parameter("key", offerId);
    if (meta) request.Parameter("meta", *meta);
    return request;
}

void DynamicServer::BuyOffer(int offerId, OutcomeHandler onOutcome) {
    _vessik->Send(ShopBuy(offerId, std::nullopt), onOutcome);
}

void DynamicServer::BuyOffer(int offerId, int meta, OutcomeHandler onOutcome) {
    _vessik->Send(ShopBuy(offerId, meta), onOutcome);
}

bool DynamicServer::IsBuying(int offerId, std::optional<int> meta) const {
    return _vessik->IsUnderWay(ShopBuy(offerId, meta));
}

void DynamicServer::PersonalOffers() {
    _vessik->Send(VessikRequest::Command("PersonalOffers"));
}

void DynamicServer::SendQuestsRequest() {
    _vessik->Send(VessikRequest::Command("QuestsGet"));
}

static VessikRequest QuestsTaskReward(int taskKey) {
    return VessikRequest::Command("QuestsTaskReward").Parameter("task_key", taskKey);
}

void DynamicServer::GetQuestTaskReward(int taskKey, OutcomeHandler onOutcome) {
    _vessik->Send(QuestsTaskReward(taskKey), onOutcome);
}

bool DynamicServer::IsClaimingQuestTask(int taskKey) const {
    return _vessik->IsUnderWay(QuestsTaskReward(taskKey));
}

void DynamicServer::OpenQuestChest(int questKey, int rewardIndex, OutcomeHandler onOutcome) {
    _vessik->Send(
        VessikRequest::Command("QuestsReward").Parameter("quest_key", questKey).Parameter("reward_idx", rewardIndex),
        onOutcome);
}

void DynamicServer::ReceiveSessionReward(int index) {
    _vessik->Send(VessikRequest::Command("SessionReward").Parameter("idx", index));
}

void DynamicServer::CollectDailyReward() {
    _vessik->Send(VessikRequest::Command("DailyReward"));
}

void DynamicServer::CollectLevelReward() {
    _vessik->Send(VessikRequest::Command("LevelReward"));
}

void DynamicServer::GetRouletteItems() {
    _vessik->Send(VessikRequest::Command("RouletteItems"));
}

void DynamicServer::RotateRoulette(OutcomeHandler onOutcome) {
    _vessik->Send(VessikRequest::Command("RouletteRoll"), onOutcome);
}

void DynamicServer::SendAdWatchRequest(int id) {
    _vessik->Send(VessikRequest::Command("AdWatch").Parameter("key", id));
}

void DynamicServer::SearchRoom(VessikRoomType roomType) {
    _vessik->Send(VessikRequest::Command("RoomSearch").Parameter("room_type", roomType));
}

void DynamicServer::CreateCustomRoom(VessikRoomType type, int scoreCount, int duration, int map, bool isPublic,
                                     bool knifeOnly, bool mapChangable, int maxPlayers) {
    _vessik->Send(VessikRequest::Command("RoomCreate")
                      .Parameter("force_transport", TransportType::Taurel)
                      .Parameter("room_type", type)
                      .Parameter("type_win_count", scoreCount)
                      .Parameter("seconds_count", duration)
                      .Parameter("map_id", map)
                      .Parameter("public", isPublic)
                      .Parameter("knife_only", knifeOnly)
                      .Parameter("map_changable", mapChangable)
                      .Parameter("max_users_count", maxPlayers));
}

void DynamicServer::JoinCustomGame(int roomId) {
    _vessik->Send(VessikRequest::Command("RoomJoinCustom").Parameter("room_id", roomId));
}

void DynamicServer::OnRoomLoaded() {
    if (!_cachedPlayer) throw InvalidOperationError("There is no player yet");
    _roomLoadedAt = Time::UnscaledNow();
    _vessik->Send(VessikRequest::Command("RoomLoaded").Parameter("taurel_id", _cachedPlayer->Id));
}

void DynamicServer::QuitRoom() {
    // Whom the server has lost has left, and his return brings the profile.
    if (_vessik->State() == VessikConnectionState::NotConnected) return;
    RefreshProfile();
    _vessik->Send(VessikRequest::Command("RoomQuit"));
}

void DynamicServer::CancelSearch() {
    _vessik->Send(VessikRequest::Command("RoomCancelSearch"));
}

void DynamicServer::SendBattleEvent(BattleEvent eventId, int source, int target) {
    _vessik->Send(VessikRequest::Command("RoomEvent")
                      .Parameter("user_id", source)
                      .Parameter("target_id", target)
                      .Parameter("event_key", eventId));
}

// ---- what the server tells ----

DynamicServer::ActionHandler DynamicServer::FindHandler(const std::string& action) {
    using Self = DynamicServer;
    // All others are ignored: some belong to other listeners, some to nobody.
    static const std::unordered_map<std::string, ActionHandler> handlers{
        {"UpdateProfile", &Self::HandleUpdateProfile},
        {"UpdateUserItems", &Self::HandleUpdateUserItems},
        {"LevelUp", &Self::HandleLevelUp},
        {"UpgradeResult", &Self::HandleUpgradeResult},
        {"EnchantmentResult", &Self::HandleEnchantmentResult},
        {"DailyBonus", &Self::HandleDailyBonus},
        {"SessionReward", &Self::HandleSessionReward},
        {"UpdateUsername", &Self::HandleUpdateUsername},
        {"UpdateUsernameColor", &Self::HandleUpdateUsernameColor},
        {"ShopPurchase", &Self::HandleShopPurchase},
        {"UserRewards", &Self::HandleUserRewards},
        {"TaskReward", &Self::HandleTaskReward},
        {"TaskComplete", &Self::HandleTaskComplete},
        {"Quests", &Self::HandleQuests},
        {"RouletteItems", &Self::HandleRouletteItems},
        {"RouletteRoll", &Self::HandleRouletteRoll},
        {"ActiveGamePeriod", &Self::HandleActiveGamePeriod},
        {"OfferEvent", &Self::HandleOfferEvent},
        {"PersonalOffers", &Self::HandlePersonalOffers},
        {"ServerTime", &Self::HandleServerTime},
        {"RoomJoined", &Self::HandleRoomJoined},
        {"RoomWaitMatching", &Self::HandleRoomWaitMatching},
        {"RoomQuit", &Self::HandleRoomQuit},
        {"MasterClientUpdate", &Self::HandleMasterClientUpdate},
        {"BotsEvent", &Self::HandleBotsEvent},
        {"RoomEvent", &Self::HandleRoomEvent},
    };
    auto found = handlers.find(action);
    return found == handlers.end() ? nullptr : found->second;
}

void DynamicServer::OnVessikResponse(const std::string& action, const Json& data) {
    ActionHandler handler = FindHandler(action);
    if (!handler) return;
    try {
        (this->*handler)(data);
    } catch (const std::exception& error) {
        Log::Error("Message \"" + action + "\" refused: " + error.what());
    }
}

void DynamicServer::OnVessikError(VessikError code, const std::string& message) {
    Log::Error("Vessik error " + EnumToText(code) + " received: " + message);
    _roomLoadedAt.reset();
    OnError(code, message);
}

void DynamicServer::HandleUpdateProfile(const Json& data) {
    auto player = ReadMessage<ProfileUpdatedData>(data);
    _cachedPlayer = player;
    if (!Initialized()) {
        _analytics->ReportLoginResult(true);
        _analytics->LoadingStep(AnalyticsLoadingStep::PROFILE_ACQUIRED);
        SetInitialized();
    }
    OnUserProfileUpdated(player);
}

void DynamicServer::HandleUpdateUserItems(const Json& data) {
    auto items = ReadMessages<RawProfileItemData>(data);
    // A profile that is told once more must not bring back what the items were before.
    for (auto& item : items) {
        if (!_cachedPlayer) break;
        auto old = std::ranges::find(_cachedPlayer->Items, item->Id, [](auto& known) { return known->Id; });
        if (old != _cachedPlayer->Items.end()) *old = item;
    }
    for (auto& item : items) OnItemUpdated(item);
    OnUserItemsUpdated(items);
}

void DynamicServer::HandleLevelUp(const Json& data) {
    LeveledUp(ReadMessage<LevelUp>(data));
}

void DynamicServer::HandleUpgradeResult(const Json& data) {
    OnUpgradeResultReceived(data["success"].Bool());
}

void DynamicServer::HandleEnchantmentResult(const Json& data) {
    bool success = data["success"].Bool();
    // A failure costs the point, too.
    if (_cachedPlayer)
        _cachedPlayer->EnchantmentPoints = IntExtensions::SaturatedSum(_cachedPlayer->EnchantmentPoints, -1);
    OnUpgradeResultReceived(success);
}

void DynamicServer::HandleDailyBonus(const Json& data) {
    _day = data.Int();
    OnDailyBonus();
}

void DynamicServer::HandleSessionReward(const Json& data) {
    auto progress = ReadMessage<UserSessionReward>(data);
    progress->SessionStartedTime = ServerUtcTime::Seconds();
    OnSessionRewardReceived(progress);
}

void DynamicServer::HandleUpdateUsername(const Json& data) {
    OnUsernameChange(data["username"].Text(), data["username_set"].Int());
}

void DynamicServer::HandleUpdateUsernameColor(const Json& data) {
    OnUsernameColorChange(data["color"].Text(), data["username_color_set"].Int());
}

void DynamicServer::HandleShopPurchase(const Json& data) {
    OnShopPurchase(ReadMessage<ShopPurchaseData>(data));
}

void DynamicServer::HandleUserRewards(const Json& data) {
    int source = data["action_type"].Int();
    if (source != 0) OnRewardReceived(ReadRewards(data["rewards"], static_cast<RewardSource>(source)));
}

void DynamicServer::HandleTaskReward(const Json& data) {
    OnRewardReceived(ReadRewards(data, RewardSource::Quest));
    SendQuestsRequest();
}

void DynamicServer::HandleTaskComplete(const Json& data) {
    auto task = JsonMappingExtension::Deserialize<TaskCompleteInfo>(data);
    OnQuestTaskComplete(task.Name, task.Goal);
}

void DynamicServer::HandleQuests(const Json& data) {
    OnQuestsUpdated(ReadMessages<Quest>(data["quests"]));
}

void DynamicServer::HandleRouletteItems(const Json& data) {
    auto items = ReadMessages<ChestReward>(data["items"]);
    OnRouletteItemsReceived(items, ReadNeeded<int>(data, "price"));
}

void DynamicServer::HandleRouletteRoll(const Json& data) {
    OnRouletteRewardReceived(ReadMessage<Reward>(data));
}

void DynamicServer::HandleActiveGamePeriod(const Json& data) {
    auto period = JsonMappingExtension::Deserialize<EventPeriod>(data);
    period.SetupDates();
    OnEventPeriod(period);
}

void DynamicServer::HandleOfferEvent(const Json& data) {
    SpecialOfferGranted(ReadMessage<SpecialOffer>(data));
}

void DynamicServer::HandlePersonalOffers(const Json& data) {
    PersonalOffersGranted(ReadMessages<SpecialOffer>(data));
}

/// A game that stalls with its new map reads the answer late, so the server's time lies between `told` and `latest`.
/// What was known before tells where.
void DynamicServer::HandleServerTime(const Json& data) {
    const auto told = ReadNeeded<int64_t>(data, "time");
    const float askedAt = std::exchange(_roomLoadedAt, std::nullopt).value_or(Time::UnscaledNow());
    const int64_t latest = told + int64_t(Time::UnscaledNow() - askedAt);
    OnServerTimeUpdated(std::clamp(ServerUtcTime::Seconds(), told, latest));
}

void DynamicServer::HandleRoomJoined(const Json& data) {
    std::shared_ptr<RoomJoinedData> room;
    try {
        room = ReadMessage<RoomJoinedData>(data);
    } catch (const std::exception& error) {
        // No other room will come, and the server takes us to be in this one.
        QuitRoom();
        OnError(VessikError::FailedToJoinRoom, error.what());
        throw;
    }
    OnRoomJoined(room);
}

void DynamicServer::HandleRoomWaitMatching(const Json& data) {
    OnRoomWaitMatching(ReadMessage<RoomWaitMatchingData>(data));
}

void DynamicServer::HandleRoomQuit(const Json&) {
    OnRoomQuit();
}

void DynamicServer::HandleMasterClientUpdate(const Json& data) {
    OnMasterClientUpdated(data["user_id"].Int());
}

void DynamicServer::HandleBotsEvent(const Json& data) {
    OnBotsListReceived(ReadMessage<BotsData>(data["data"]));
}

void DynamicServer::HandleRoomEvent(const Json& data) {
    int event = data["event"].Int();
    const Json& payload = data["data"];
    switch (static_cast<RoomEventId>(event)) {
        case RoomEventId::Start:
            return OnRoomStart();
        case RoomEventId::Finish:
            OnBattleFinished();
            return RefreshProfile();
        case RoomEventId::PlayerJoined:
            return OnUserJoined(ReadMessage<RoomUserData>(payload));
        case RoomEventId::PlayerLeft:
            return OnUserLeft(payload["id"].Int());
        case RoomEventId::RoomData:
            return OnRoomEvent(ReadMessage<RoomEventData>(payload));
        case RoomEventId::ResultStat:
            return OnResultReceived(ReadMessage<BattleResult>(payload));
        case RoomEventId::PlayerDisconnect:
            return OnRoomQuit();
        case RoomEventId::LogicEvent:
            return OnBattleEvent(ReadMessage<BattleEventData>(payload));
        default:
            break;
    }
    if (event < 0 || event > int(RoomEventId::LogicEvent)) {
        Log::Error("Unexpected RoomEventId: " + std::to_string(event));
    } else {
        Log::Information("Unimplemented RoomEventId: " + EnumToText(static_cast<RoomEventId>(event)));
    }
}

}  // namespace Corvane::Falvora::Services
