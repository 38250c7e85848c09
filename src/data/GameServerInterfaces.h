#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/Namespaces.h"
#include "data/VessikRoomType.h"
#include "net/Outcome.h"
#include "net/VessikError.h"

/// The game server as the rest of the game sees it: events that it raises and commands that belong to the same concern.
/// `DynamicServer` offers all of them, its offline substitute too. Records come as shared pointers: listeners may keep
/// them, and see what is changed in them later.
namespace Corvane::Falvora {

inline namespace Model {
enum class BattleEvent : int;
struct BattleEventData;
struct BattleResult;
struct BotsData;
struct LevelUp;
struct ProfileUpdatedData;
struct RawProfileItemData;
class Reward;
struct RoomEventData;
struct RoomJoinedData;
struct RoomUserData;
struct RoomWaitMatchingData;
struct ShopPurchaseData;
struct UserSessionReward;
}  // namespace Model

inline namespace Services {

/// Every failure of the command channel, whoever caused it: one event for all interfaces that have it.
class IServerErrors {
public:
    virtual ~IServerErrors() = default;
    Event<VessikError, const std::string&> OnError;
};

class IDynamicDataAccessor : public virtual IServerErrors {};

class IProfileManager {
public:
    virtual ~IProfileManager() = default;

    Event<const std::shared_ptr<ProfileUpdatedData>&> OnUserProfileUpdated;
    Event<const std::shared_ptr<LevelUp>&> LeveledUp;
    /// Tells all listeners the last known profile once more; asks the server for nothing.
    virtual void UpdateUserProfile() = 0;
    Event<> OnDailyBonus;

    Event<const std::shared_ptr<RawProfileItemData>&> OnItemUpdated;
    Event<const std::vector<std::shared_ptr<RawProfileItemData>>&> OnUserItemsUpdated;
    Event<const std::shared_ptr<UserSessionReward>&> OnSessionRewardReceived;
    virtual void SetSlotContent(int parentItemId, int slotId, int childItemId) = 0;
    virtual void LockItemTo(int parentItemId, int childItemId) = 0;
    virtual void SetEquipped(int itemId, bool equipped) = 0;

    Event<bool> OnUpgradeResultReceived;
    virtual void RequestItemUpgrade(int itemId, int upgradeIndex) = 0;
    virtual void RequestItemUpgrade(int itemId, int upgradeIndex, int pointsTypeId, OutcomeHandler onOutcome = {}) = 0;

    virtual void SendTutorial(int step) = 0;
    virtual void SendProgressMarker(int step) = 0;
};

class ICommonNetworkManager {
public:
    virtual ~ICommonNetworkManager() = default;
    Event<std::int64_t> OnServerTimeUpdated;  // seconds since 1970 UTC
    Event<const std::vector<std::shared_ptr<Reward>>&> OnRewardReceived;
};

class IShopAccessor : public virtual IServerErrors {
public:
    Event<const std::shared_ptr<ShopPurchaseData>&> OnShopPurchase;
    virtual void BuyOffer(int offerId, OutcomeHandler onOutcome = {}) = 0;
    virtual void BuyOffer(int offerId, int meta, OutcomeHandler onOutcome = {}) = 0;
    /// The server is still to answer just this purchase.
    virtual bool IsBuying(int offerId, std::optional<int> meta) const = 0;
};

class IRoomNetworkManager : public virtual IServerErrors {
public:
    Event<const std::shared_ptr<RoomJoinedData>&> OnRoomJoined;
    Event<const std::shared_ptr<RoomWaitMatchingData>&> OnRoomWaitMatching;
    virtual void SearchRoom(VessikRoomType roomType) = 0;
    Event<const std::shared_ptr<RoomEventData>&> OnRoomEvent;
    virtual void CreateCustomRoom(VessikRoomType type, int scoreCount, int duration, int map, bool isPublic,
                                  bool knifeOnly, bool mapChangable, int maxPlayers) = 0;
    virtual void JoinCustomGame(int roomId) = 0;

    Event<> OnRoomStart;
    Event<const std::shared_ptr<RoomUserData>&> OnUserJoined;
    Event<int> OnUserLeft;  // user id
    /// The battle's scene is ready.
    virtual void OnRoomLoaded() = 0;
    Event<const std::shared_ptr<BotsData>&> OnBotsListReceived;
    Event<int> OnMasterClientUpdated;  // user id
    Event<> OnBattleFinished;
    Event<const std::shared_ptr<BattleResult>&> OnResultReceived;
    virtual void QuitRoom() = 0;
    virtual void CancelSearch() = 0;
};

class IBattleEventsSyncronizer {
public:
    virtual ~IBattleEventsSyncronizer() = default;
    Event<const std::shared_ptr<BattleEventData>&> OnBattleEvent;
    virtual void SendBattleEvent(BattleEvent eventId, int source, int target) = 0;
    /// The source is its own target.
    virtual void SendBattleEvent(BattleEvent eventId, int source) = 0;
};

}  // namespace Services
}  // namespace Corvane::Falvora
