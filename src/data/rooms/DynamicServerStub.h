#pragma once

#include <functional>

#include "core/Initializable.h"
#include "data/BattleSettings.h"
#include "data/GameServerInterfaces.h"
#include "data/StaticGameData.h"
#include "data/profile/PlayerProfile.h"
#include "data/rooms/BattleProfile.h"
#include "data/tables/EquipmentTables.h"

namespace Corvane::Falvora::Services {

/// Stands in for the game server in offline battles. There the battle's events go through an instance of it, which
/// gives them straight back; whatever else the server would tell of a battle, the static methods make.
class DynamicServerStub : public Tracked,
                          public IDynamicDataAccessor,
                          public Initializable,
                          public IRoomNetworkManager,
                          public IShopAccessor,
                          public IProfileManager,
                          public ICommonNetworkManager,
                          public IBattleEventsSyncronizer {
public:
    using ScoreFunction = std::function<int(const BattleProfile&)>;
    using ProfileList = std::vector<std::shared_ptr<BattleProfile>>;

    static std::shared_ptr<RoomJoinedData> GetRoomJoinedData(const BattleSettings& settings);
    /// The battle runs already.
    static std::shared_ptr<RoomEventData> GetRoomEventData(const RoomJoinedData& roomConnectionData,
                                                           const BattleSettings& settings, const PlayerProfile& profile,
                                                           int playerTeam);
    /// The player, then the computer pilots, who fly what he has equipped.
    static std::vector<std::shared_ptr<RoomUserData>> GetOfflinePlayerRoomData(const BattleSettings& settings,
                                                                               const PlayerProfile& profile,
                                                                               int playerTeam);
    /// What counts in that mode.
    static std::vector<BattleEvent> GetSuitableBattleEvents(VessikRoomType type);
    static RoomUserInventory GetInventory(const PlayerProfile& profile);
    static std::shared_ptr<BotsData> GetBotsList(const ProfileList& allProfiles);

    /// A mothership with all its guns, which have the ids below its own.
    static std::shared_ptr<RoomUserData> CreateMothershipPlayer(int mothershipId, int teamId,
                                                                const MothershipTable& motherships,
                                                                const StructureTable& structures);
    /// A side's units on the ground, with the ids below that of their owner. `airDefenceKeys` tell what stands on each
    /// of the map's places for them.
    static std::shared_ptr<RoomUserData> CreateAirDefencePlayer(int id, int teamId, const AirDefenceTable& airDefences,
                                                                const std::vector<int>& airDefenceKeys);

    /// Sides are the teams, unless told otherwise. Never a tie: of two equal ones that wins which had its points first
    /// in the list.
    static std::shared_ptr<BattleResult> GetRoundResult(const ProfileList& allProfiles,
                                                        const ScoreFunction& getResultFunction, int playerSide,
                                                        const ScoreFunction& sideOf = &BattleProfile::Team);

    void Initialize() override { SetInitialized(); }

    void SendBattleEvent(BattleEvent eventId, int source, int target) override;
    void SendBattleEvent(BattleEvent eventId, int source) override { SendBattleEvent(eventId, source, source); }

    // Upgrades always succeed.
    void RequestItemUpgrade(int, int) override { OnUpgradeResultReceived(true); }
    void RequestItemUpgrade(int, int, int, OutcomeHandler onOutcome) override {
        OnUpgradeResultReceived(true);
        onOutcome(Outcome::Answered);
    }
    /// Tells of a player without anything.
    void UpdateUserProfile() override;

    // Nobody needs to know.
    void LockItemTo(int, int) override {}
    void SendTutorial(int) override {}
    void SendProgressMarker(int) override {}
    void CancelSearch() override {}

    // All of this takes a server; it throws NotImplementedError.
    void SetSlotContent(int, int, int) override { Refuse(); }
    void SetEquipped(int, bool) override { Refuse(); }
    void BuyOffer(int, OutcomeHandler) override { Refuse(); }
    void BuyOffer(int, int, OutcomeHandler) override { Refuse(); }
    bool IsBuying(int, std::optional<int>) const override { return false; }
    void SearchRoom(VessikRoomType) override { Refuse(); }
    void CreateCustomRoom(VessikRoomType, int, int, int, bool, bool, bool, int) override { Refuse(); }
    void JoinCustomGame(int) override { Refuse(); }
    void OnRoomLoaded() override { Refuse(); }
    void QuitRoom() override { Refuse(); }

private:
    [[noreturn]] static void Refuse() { throw NotImplementedError("There is no server in an offline battle"); }
};

}  // namespace Corvane::Falvora::Services
