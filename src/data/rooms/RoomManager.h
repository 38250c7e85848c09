#pragma once

#include <set>

#include "core/Initializable.h"
#include "data/BattleSettings.h"
#include "data/GameServerInterfaces.h"
#include "data/rooms/BattleProfile.h"

namespace Corvane::Falvora {

class SceneLoader;

inline namespace Tutorial {
class ITutorialTriggers;
}

inline namespace Model {
struct GameModeSettings;
struct Map;
}  // namespace Model

inline namespace Services {

class AnalyticsService;
class IStaticDataAccessor;
class MapsTable;
class PlayerProfile;
class TablesManager;

/// The way from the search for a battle to its result: finds a room, loads its map, knows who takes part and how the
/// battle stands, and leads back to the menu. Offline battles take the same way; what a server would tell of them is
/// made here. It is `Initialized` while it knows which room the player is in.
class RoomManager : public Tracked, public Initializable {
public:
    static constexpr int UNDEFINED_MASTER_CLIENT = -1;
    using ProfileRef = std::shared_ptr<BattleProfile>;

    RoomManager(IStaticDataAccessor& staticData, IRoomNetworkManager& roomNetwork, BattleSettings& battleSettings,
                PlayerProfile& profile, SceneLoader& sceneLoader, MapsTable& maps, TablesManager& tablesManager,
                AnalyticsService& analytics);
    void Init(ITutorialTriggers* tutorialService) { _tutorialService = tutorialService; }
    /// For a battle scene that was started without a room.
    void Initialize() override;

    // Finding a room. Each is ignored while a search runs.
    void SearchRandomGame(VessikRoomType roomType);
    void CreateCustomGame();
    void JoinCustomGame(int roomId);
    void CancelSearch();
    bool IsWaiting() const { return _waiting; }
    bool IsInSearch() const { return _waiting; }
    /// The server's last estimate for the running search, if there is one.
    const std::shared_ptr<RoomWaitMatchingData>& CurrentWaiting() const { return _currentWaiting; }
    /// Seconds since that estimate; 0 without one.
    float WaitTime() const { return _currentWaiting ? _currentWaiting->ElapsedSinceStart() : 0; }
    std::vector<Map> GetAvailableMaps() const;

    // Offline battles. Ignored while a search runs, too.
    /// No name, or an unknown one, gives any map of the mode; a duration of 0 the usual one.
    void StartOffline(VessikRoomType roomType, const std::string& customMap, int playerTeam, int customDuration);
    void StartOffline(VessikRoomType roomType, const Map& map, int playerTeam, int customDuration);
    void FinishOffline();
    /// Seconds.
    void SetRemainingTime(int newRemainingTime);

    /// The battle's scene stands and listens.
    void OnSceneReady();
    /// For those whom the server doesn't know: motherships, units on the ground and the like.
    void RegisterFakeUser(const std::shared_ptr<RoomUserData>& userData);
    /// Back to the menu. Does nothing outside of a room.
    void QuitRoom();
    bool IsInRoom() const { return _isInRoom; }

    // Who takes part. Those who have left stay known.
    const std::vector<ProfileRef>& AllProfiles() const { return _allProfiles; }
    const std::set<int>& OnlinePlayersIDs() const { return _onlinePlayersIds; }
    /// The local player.
    ProfileRef GetPlayer() const;
    /// Throws KeyNotFoundError.
    ProfileRef GetPlayer(int playerId) const;
    /// None if there is no such participant.
    ProfileRef TryGetPlayer(int playerId) const;
    int GetPlayerTeam(int playerId) const { return GetPlayer(playerId)->Team(); }
    std::string GetPlayerName(int playerId) const { return GetPlayer(playerId)->Name(); }
    bool IsAlly(int userId) const;
    bool AreAllies(int userIdA, int userIdB) const;
    bool TeamsEnabled() const { return !_roomData || _roomData->IsTeamRequired; }
    int GetPlayerScore(const BattleProfile& player) const;
    int GetCountToWin() const;
    /// How far the units that a battle adds are upgraded, so that they suit the participants.
    int GetNpcLevel() const;
    float GetAverageMmr() const;

    /// The client that flies the computer pilots; nobody while it is UNDEFINED_MASTER_CLIENT.
    int MasterClient() const { return _masterClient; }
    bool IsMaster() const;

    // The room.
    /// None while there is no room.
    const std::shared_ptr<RoomJoinedData>& RoomConnectionData() const { return _roomConnectionData; }
    /// None until the room's first state has come.
    const std::shared_ptr<RoomEventData>& RoomData() const { return _roomData; }
    bool Ready() const { return _roomData != nullptr; }
    bool Started() const { return _roomData && _roomData->State == RoomState::Running; }
    bool Finished() const { return _roomData && _roomData->State == RoomState::Reset; }
    int BattleId() const { return _roomData ? _roomData->IntRoomId : 0; }
    int RoomId() const { return _roomData ? _roomData->RoomId : 0; }
    VessikRoomType GameMode() const { return _roomConnectionData ? _roomConnectionData->Type : VessikRoomType::All; }
    bool IsOnline() const { return _battleSettings.Online; }
    /// Those that count.
    const std::vector<BattleEvent>& BattleEvents() const;
    // Seconds.
    int TotalRoundDuration() const { return _roomData ? _roomData->MaxRoundTime : 0; }
    int PassedSeconds() const { return TotalRoundDuration() - RemainingSeconds(); }
    int RemainingSeconds() const;
    float RespawnTime() const { return _roomData ? float(_roomData->RespawnSeconds) : 0; }

    /// The last that came.
    const std::shared_ptr<BattleResult>& RoundResults() const { return _roundResults; }
    /// The last of an online battle. As long as it isn't processed, the menu offers to double its reward.
    const std::shared_ptr<BattleResult>& LastBattleReward() const { return _lastBattleReward; }
    bool RewardDuplicationProcessed = false;

    Event<VessikError, const std::string&> OnError;          // has ended the search
    Event<const std::shared_ptr<RoomJoinedData>&> OnJoined;  // the map isn't loaded yet
    Event<> OnRoomReady;                                     // its first state has come
    Event<> OnBattleStart;
    Event<const ProfileRef&> OnPlayerJoin;
    Event<const ProfileRef&> OnPlayerLeft;
    Event<int> OnMasterClientUpdated;  // user id
    Event<> OnPlayerBecameMaster;
    Event<> OnPlayerCeasedToBeMaster;
    Event<const std::shared_ptr<BattleResult>&> OnBattleFinished;  // the participants know their results

private:
    bool StartSearch();
    void StartWaiting();
    void StopWaiting();
    /// `result` is for those who count how players fare.
    void EndWaiting(VessikRoomType roomType, const std::string& result);
    void OnRoomWaitMatching(const std::shared_ptr<RoomWaitMatchingData>& waiting);
    void OnNetworkError(VessikError code, const std::string& message);
    void GiveUpSearch(const std::string& result);
    void HandleError(VessikError code, const std::string& message);

    void OnRoomJoined(const std::shared_ptr<RoomJoinedData>& data);
    void Join(const std::shared_ptr<RoomJoinedData>& data);
    void RefuseRoom(int map);
    void SetRoomConnectionData(const std::shared_ptr<RoomJoinedData>& data);
    void EnterRoom(const std::shared_ptr<RoomJoinedData>& data);
    void OnRoomEvent(const std::shared_ptr<RoomEventData>& data);
    void FollowFinishTimestamp();
    void OnRoomStarted();
    void ReportStart();
    ProfileRef RegisterUser(const std::shared_ptr<RoomUserData>& userData);
    void OnUserJoined(const std::shared_ptr<RoomUserData>& userData);
    void OnUserLeft(int userId);
    void UpdateMaserClient(int masterId);
    void FinishBattle();
    void OnResultReceived(const std::shared_ptr<BattleResult>& result);
    void HandleBattleResult(const std::shared_ptr<BattleResult>& result);

    const GameModeSettings* FindModeSettings(VessikRoomType mode) const;

    std::shared_ptr<RoomJoinedData> _roomConnectionData;
    std::shared_ptr<RoomEventData> _roomData;
    std::shared_ptr<RoomWaitMatchingData> _currentWaiting;
    std::shared_ptr<BattleResult> _roundResults;
    std::shared_ptr<BattleResult> _lastBattleReward;
    bool _waiting = false;
    bool _hasGivenUp = false;  // the last search; the server may have found its battle before it heard of that
    VessikRoomType _requestedGameMode = VessikRoomType::All;  // of the last random search
    bool _isInRoom = false;
    bool _preventDoubleStart = false;  // the battle's start has been handled
    float _finishTime = 0;             // of the battle, by its own clock
    int _overridePlayerTeam = 0;       // in offline battles
    int _masterClient = UNDEFINED_MASTER_CLIENT;

    Dictionary<int, ProfileRef> _playerById;
    std::vector<ProfileRef> _allProfiles;
    std::set<int> _onlinePlayersIds;

    IStaticDataAccessor& _staticData;
    IRoomNetworkManager& _roomNetwork;
    BattleSettings& _battleSettings;
    PlayerProfile& _profile;
    SceneLoader& _sceneLoader;
    MapsTable& _maps;
    TablesManager& _tablesManager;
    AnalyticsService& _analytics;
    ITutorialTriggers* _tutorialService = nullptr;
};

}  // namespace Services
}  // namespace Corvane::Falvora
