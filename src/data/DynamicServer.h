#pragma once

#include <optional>

#include "core/Initializable.h"
#include "data/GameServerInterfaces.h"
#include "data/rewards/ChestRecords.h"
#include "data/rooms/RoomEventId.h"
#include "engine/base/Math.h"

namespace Corvane::Falvora {

inline namespace Model {
class Quest;
class SpecialOffer;
struct EventPeriod;
}  // namespace Model

inline namespace Services {

class AnalyticsService;
class VessikAccess;

/// The game server's interface has been asked to get ready: whoever signs the player in, do so.
struct InitializeEvent {};

/// The game server. What it pushes becomes typed events, always after the records here have changed; methods become
/// its commands, whose answers come back as events. A message that doesn't fit is logged and changes nothing.
/// It is `Initialized` once the first profile has arrived.
class DynamicServer : public Tracked,
                      public IDynamicDataAccessor,
                      public Initializable,
                      public IRoomNetworkManager,
                      public IShopAccessor,
                      public IProfileManager,
                      public ICommonNetworkManager,
                      public IBattleEventsSyncronizer {
public:
    using RoomEventId = Model::RoomEventId;

    void Init(VessikAccess& vessik, EventDispatcher& dispatcher, AnalyticsService& analytics);
    /// Starts the signing in.
    void Initialize() override;

    /// The last profile that came; none before the first.
    const std::shared_ptr<ProfileUpdatedData>& CachedPlayer() const { return _cachedPlayer; }
    /// Of the daily bonus; 0 if there is none.
    int Day() const { return _day; }

    // For the signing in; see VessikAccess.
    void SetCryptoKey(const std::string& b64Key);
    void Authorize(const std::string& authKey, bool useMaxAttempts);
    bool IsLostToo();
    void Disconnect();

    // The player and his items. Items go by the ids of their copies.
    /// Asks for a new profile.
    void RefreshProfile();
    void UpdateUserProfile() override;
    void ChangeUserName(const std::string& username);
    void ChangeUserNameColor(const Color& newColor);
    void SendEmail(const std::vector<std::string>& mails);
    void SetSlotContent(int parentItemId, int slotId, int childItemId) override;
    void SetSlotContentEmtpy(int parentItemId, int slotId) { SetSlotContent(parentItemId, slotId, 0); }
    void LockItemTo(int parentItemId, int childItemId) override;
    void SetEquipped(int itemId, bool equipped) override;
    void RequestItemUpgrade(int itemId, int upgradeIndex) override;
    void RequestItemUpgrade(int itemId, int upgradeIndex, int pointsTypeId, OutcomeHandler onOutcome = {}) override;
    void SendTutorial(int step) override;
    void SendProgressMarker(int step) override;
    /// The player chose this kit. Only for this client; the server isn't told.
    void SelectKit(int kitId) { OnKitSelected(kitId); }

    // Shop, rewards and quests.
    void BuyOffer(int offerId, OutcomeHandler onOutcome = {}) override;
    void BuyOffer(int offerId, int meta, OutcomeHandler onOutcome = {}) override;
    bool IsBuying(int offerId, std::optional<int> meta) const override;
    void PersonalOffers();
    void SendQuestsRequest();
    void GetQuestTaskReward(int taskKey, OutcomeHandler onOutcome = {});
    bool IsClaimingQuestTask(int taskKey) const;
    void OpenQuestChest(int questKey, int rewardIndex, OutcomeHandler onOutcome = {});
    void ReceiveSessionReward(int index);
    /// What the calendar and the last new level offer waits on the server until then.
    void CollectDailyReward();
    void CollectLevelReward();
    void GetRouletteItems();
    void RotateRoulette(OutcomeHandler onOutcome = {});
    void SendAdWatchRequest(int id);

    // Rooms and battles.
    void SearchRoom(VessikRoomType roomType) override;
    void CreateCustomRoom(VessikRoomType type, int scoreCount, int duration, int map, bool isPublic, bool knifeOnly,
                          bool mapChangable, int maxPlayers) override;
    void JoinCustomGame(int roomId) override;
    void OnRoomLoaded() override;
    void QuitRoom() override;
    void CancelSearch() override;
    void SendBattleEvent(BattleEvent eventId, int source, int target) override;
    void SendBattleEvent(BattleEvent eventId, int source) override { SendBattleEvent(eventId, source, source); }

    Event<int> OnKitSelected;                         // kit id
    Event<const std::string&, int> OnUsernameChange;  // the name, and how many changes are left
    Event<const std::string&, int> OnUsernameColorChange;
    Event<> OnRoomQuit;          // the server has thrown the player out
    Event<> OnUserDisconnected;  // no message raises it: the server tells a lost player as OnRoomQuit or OnUserLeft
    Event<const std::vector<std::shared_ptr<Quest>>&> OnQuestsUpdated;
    Event<const std::string&, int> OnQuestTaskComplete;          // name of the task's type, and its goal
    Event<const ChestRewardList&, int> OnRouletteItemsReceived;  // what can be won, and the price of a spin
    Event<const std::shared_ptr<Reward>&> OnRouletteRewardReceived;
    Event<const EventPeriod&> OnEventPeriod;
    Event<const std::shared_ptr<SpecialOffer>&> SpecialOfferGranted;
    Event<const std::vector<std::shared_ptr<SpecialOffer>>&> PersonalOffersGranted;

private:
    using ActionHandler = void (DynamicServer::*)(const Json& data);
    static ActionHandler FindHandler(const std::string& action);

    void OnVessikResponse(const std::string& action, const Json& data);
    void OnVessikError(VessikError code, const std::string& message);

    void HandleUpdateProfile(const Json& data);
    void HandleUpdateUserItems(const Json& data);
    void HandleLevelUp(const Json& data);
    void HandleUpgradeResult(const Json& data);
    void HandleEnchantmentResult(const Json& data);
    void HandleDailyBonus(const Json& data);
    void HandleSessionReward(const Json& data);
    void HandleUpdateUsername(const Json& data);
    void HandleUpdateUsernameColor(const Json& data);
    void HandleShopPurchase(const Json& data);
    void HandleUserRewards(const Json& data);
    void HandleTaskReward(const Json& data);
    void HandleTaskComplete(const Json& data);
    void HandleQuests(const Json& data);
    void HandleRouletteItems(const Json& data);
    void HandleRouletteRoll(const Json& data);
    void HandleActiveGamePeriod(const Json& data);
    void HandleOfferEvent(const Json& data);
    void HandlePersonalOffers(const Json& data);
    void HandleServerTime(const Json& data);
    void HandleRoomJoined(const Json& data);
    void HandleRoomWaitMatching(const Json& data);
    void HandleRoomQuit(const Json& data);
    void HandleMasterClientUpdate(const Json& data);
    void HandleBotsEvent(const Json& data);
    void HandleRoomEvent(const Json& data);

    std::shared_ptr<ProfileUpdatedData> _cachedPlayer;
    int _day = 0;
    std::optional<float> _roomLoadedAt;  // until the server has answered, or won't

    VessikAccess* _vessik = nullptr;
    EventDispatcher* _dispatcher = nullptr;
    AnalyticsService* _analytics = nullptr;
};

}  // namespace Services
}  // namespace Corvane::Falvora
