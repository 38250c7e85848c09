#include "data/rooms/RoomManager.h"

#include <algorithm>
#include <cmath>

#include "core/ITutorialTriggers.h"
#include "core/SceneLoader.h"
#include "core/ServerUtcTime.h"
#include "core/extensions/ListExtensions.h"
#include "core/extensions/NumberExtensions.h"
#include "data/StaticGameData.h"
#include "data/rooms/DynamicServerStub.h"
#include "data/tables/MapsTable.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "services/analytics/AnalyticsService.h"

namespace Corvane::Falvora::Services {

static constexpr int UsualCountToWin = 500;

/// "host:port". Without a usable port the usual one stays.
static void SplitBattleServerAddress(RoomJoinedData& room) {
    size_t colon = room.TaurelAddress.find(':');
    room.Ip = room.TaurelAddress.substr(0, colon);
    if (colon == std::string::npos) return;
    std::string_view port = std::string_view(room.TaurelAddress).substr(colon + 1);
    auto number = ParseNumber<int>(port.substr(0, port.find(':')));
    if (number && *number > 0 && *number <= 65535) {
        room.Port = *number;
    } else {
        Log::Error("The battle server's address has no port: " + room.TaurelAddress);
    }
}

/// The server forgets whom it has lost, and what he was searching for.
static bool IsSignedOut(VessikError code) {
    using enum VessikError;
    return code == ReadWriteError || code == UserIsUsedOnAnotherAccount || code == ServerIsOnMaintenance ||
           code == Unauthorized || code == InvalidAuthorizationToken || code == TickTimeoutError ||
           code == AuthenticationAttemptsExceeded;
}

static bool IsAboutRooms(VessikError code) {
    using enum VessikError;
    return code == CannotConnectRoom || code == CannotRoomCreate || code == RoomRequiresLevel ||
           code == FailedToJoinRoom || code == RoomNotFound || code == RoomNotAvailable || code == GameSearchTimeout ||
           code == RoomCreationError || code == RoomDoubleCall ||
           code == ConnectionError;  // an answer that can't be read, perhaps the room
}

RoomManager::RoomManager(IStaticDataAccessor& staticData, IRoomNetworkManager& roomNetwork,
                         BattleSettings& battleSettings, PlayerProfile& profile, SceneLoader& sceneLoader,
                         MapsTable& maps, TablesManager& tablesManager, AnalyticsService& analytics)
    : _staticData(staticData),
      _roomNetwork(roomNetwork),
      _battleSettings(battleSettings),
      _profile(profile),
      _sceneLoader(sceneLoader),
      _maps(maps),
      _tablesManager(tablesManager),
      _analytics(analytics) {
    _roomNetwork.OnRoomJoined.Subscribe(this, &RoomManager::OnRoomJoined);
    _roomNetwork.OnRoomEvent.Subscribe(this, &RoomManager::OnRoomEvent);
    _roomNetwork.OnRoomStart.Subscribe(this, &RoomManager::OnRoomStarted);
    _roomNetwork.OnBattleFinished.Subscribe(this, &RoomManager::FinishBattle);
    _roomNetwork.OnResultReceived.Subscribe(this, &RoomManager::OnResultReceived);
    _roomNetwork.OnMasterClientUpdated.Subscribe(this, &RoomManager::UpdateMaserClient);
    _roomNetwork.OnResultReceived.Subscribe(this, &RoomManager::HandleBattleResult);
    _roomNetwork.OnError.Subscribe(this, &RoomManager::HandleError);
    _roomNetwork.OnUserJoined.Subscribe(this, &RoomManager::OnUserJoined);
    _roomNetwork.OnUserLeft.Subscribe(this, &RoomManager::OnUserLeft);
}

void RoomManager::Initialize() {
    EnterRoom(DynamicServerStub::GetRoomJoinedData(_battleSettings));
    OnInitialized();
}

// ---- searching ----

bool RoomManager::StartSearch() {
    if (_waiting) return false;
    SetRoomConnectionData(nullptr);
    StartWaiting();
    _battleSettings.Online = true;
    return true;
}

void RoomManager::SearchRandomGame(VessikRoomType roomType) {
    if (!StartSearch()) return;
    _requestedGameMode = roomType;
    _roomNetwork.SearchRoom(roomType);
}

void RoomManager::CreateCustomGame() {
    if (_waiting) return;
    auto maps = GetAvailableMaps();
    int mapKey = ListExtensions::Random(maps).Key;
    StartSearch();
    _hasGivenUp = false;  // the room itself is the answer
    constexpr int ScoreCount = 99, Duration = 600, MaxPlayers = 10;
    _roomNetwork.CreateCustomRoom(VessikRoomType::TeamDeathMatch, ScoreCount, Duration, mapKey, true, false, false,
                                  MaxPlayers);
}

void RoomManager::JoinCustomGame(int roomId) {
    if (!StartSearch()) return;
    _hasGivenUp = false;  // the room itself is the answer
    _roomNetwork.JoinCustomGame(roomId);
}

void RoomManager::CancelSearch() {
    if (_waiting) return GiveUpSearch("cancel");
    EndWaiting(_requestedGameMode, "cancel");
}

void RoomManager::GiveUpSearch(const std::string& result) {
    _roomNetwork.CancelSearch();
    _hasGivenUp = true;
    EndWaiting(_requestedGameMode, result);
}

void RoomManager::StartWaiting() {
    _waiting = true;
    _masterClient = UNDEFINED_MASTER_CLIENT;
    _roomNetwork.OnRoomWaitMatching.Subscribe(this, &RoomManager::OnRoomWaitMatching);
    _roomNetwork.OnError.Subscribe(this, &RoomManager::OnNetworkError);
}

void RoomManager::StopWaiting() {
    _currentWaiting = nullptr;
    _waiting = false;
    _roomNetwork.OnRoomWaitMatching.Unsubscribe(this, &RoomManager::OnRoomWaitMatching);
    _roomNetwork.OnError.Unsubscribe(this, &RoomManager::OnNetworkError);
}

void RoomManager::EndWaiting(VessikRoomType roomType, const std::string& result) {
    _analytics.LogMatchmakingDone(int(WaitTime()), roomType, result);
    StopWaiting();
}

void RoomManager::OnRoomWaitMatching(const std::shared_ptr<RoomWaitMatchingData>& waiting) {
    waiting->StartWaitingTime = Time::Now();
    _currentWaiting = waiting;
    _hasGivenUp = false;  // from now on a room belongs to this search
}

/// Most refusals are for what the player does while he waits. Until the server has answered, any may be for the search.
void RoomManager::OnNetworkError(VessikError code, const std::string& message) {
    std::string result = "error_" + std::to_string(int(code));
    if (IsSignedOut(code)) {
        EndWaiting(_requestedGameMode, result);
    } else if (!_currentWaiting || IsAboutRooms(code)) {
        GiveUpSearch(result);
    } else {
        return;
    }
    OnError(code, message);
}

void RoomManager::HandleError(VessikError code, const std::string&) {
    if (code == VessikError::UserNotInRoom) QuitRoom();
}

std::vector<Map> RoomManager::GetAvailableMaps() const {
    return _maps.GetAllAvailableMaps();
}

// ---- offline battles ----

void RoomManager::StartOffline(VessikRoomType roomType, const std::string& customMap, int playerTeam,
                               int customDuration) {
    if (_waiting) return;
    auto maps = GetAvailableMaps();
    auto map = customMap.empty() ? maps.end() : std::ranges::find(maps, customMap, &Map::Name);
    if (map != maps.end()) return StartOffline(roomType, *map, playerTeam, customDuration);
    if (!customMap.empty()) Log::Error("Failed to find map " + customMap + "! Using random...");
    // A race needs a route, and motherships a place to stay: not every map has them.
    if (const GameModeSettings* mode = FindModeSettings(roomType); mode && !mode->AvailableMaps.empty())
        std::erase_if(maps, [&](const Map& each) { return std::ranges::count(mode->AvailableMaps, each.Key) == 0; });
    StartOffline(roomType, ListExtensions::Random(maps), playerTeam, customDuration);
}

void RoomManager::StartOffline(VessikRoomType roomType, const Map& map, int playerTeam, int customDuration) {
    if (_waiting) return;
    SetRoomConnectionData(nullptr);
    _battleSettings.mapName = map.Name;
    _battleSettings.mapKey = map.Key;
    _battleSettings.Mode = roomType;
    _battleSettings.Online = false;
    _battleSettings.Duration = customDuration > 0 ? customDuration : BattleSettings::DEFAULT_DURATION;
    _overridePlayerTeam = playerTeam;
    _isInRoom = true;
    Join(DynamicServerStub::GetRoomJoinedData(_battleSettings));
}

void RoomManager::FinishOffline() {
    if (!_roomData) return;
    FinishBattle();
    const auto scoreOf = [this](const BattleProfile& participant) { return GetPlayerScore(participant); };
    const auto sideOf = [this](const BattleProfile& participant) {
        return TeamsEnabled() ? participant.Team() : participant.Id();
    };
    OnResultReceived(DynamicServerStub::GetRoundResult(_allProfiles, scoreOf, sideOf(*GetPlayer()), sideOf));
}

void RoomManager::SetRemainingTime(int newRemainingTime) {
    if (IsOnline()) return Log::Error("Cant modify this value in online battle!");
    if (!_roomData) return;
    _roomData->SetFinishTimestamp(ServerUtcTime::Seconds() + newRemainingTime);
    FollowFinishTimestamp();
}

// ---- the room ----

void RoomManager::SetRoomConnectionData(const std::shared_ptr<RoomJoinedData>& data) {
    _roomConnectionData = data;
    _initialized = data != nullptr;
}

void RoomManager::OnRoomJoined(const std::shared_ptr<RoomJoinedData>& data) {
    if (_hasGivenUp) {
        if (!_waiting) _roomNetwork.QuitRoom();  // otherwise the new search has taken him out
        return;
    }
    if (!_maps.HasMap(data->MapKey)) return RefuseRoom(data->MapKey);
    Join(data);
}

void RoomManager::Join(const std::shared_ptr<RoomJoinedData>& data) {
    _preventDoubleStart = false;
    EndWaiting(data->Type, "success");
    EnterRoom(data);
    if (IsOnline()) {
        _battleSettings.mapName = _maps.GetMapData(data->MapKey).Name;
        _battleSettings.Mode = data->Type;
    }
    OnJoined(data);
    _sceneLoader.LoadMap(_battleSettings.mapName);
}

/// A map that has been added since this game has started. The player isn't left waiting for a battle that he can't see.
void RoomManager::RefuseRoom(int map) {
    constexpr auto Reason = VessikError::CannotConnectRoom;
    Log::Error("There is no map " + std::to_string(map));
    EndWaiting(_requestedGameMode, "error_" + std::to_string(int(Reason)));
    _roomNetwork.QuitRoom();
    std::string advice = Translate("Errors/MapMissing");
    OnError(Reason, advice);
    _roomNetwork.OnError(Reason, advice);  // who reads it tells the player
}

void RoomManager::EnterRoom(const std::shared_ptr<RoomJoinedData>& data) {
    SetRoomConnectionData(data);
    _playerById.Clear();
    _allProfiles.clear();
    _onlinePlayersIds.clear();
    _roomData = nullptr;
    _roundResults = nullptr;
    _masterClient = UNDEFINED_MASTER_CLIENT;
    SplitBattleServerAddress(*data);
}

void RoomManager::OnSceneReady() {
    _isInRoom = true;
    _roomData = nullptr;  // a scene that this one has replaced may have heard of it before
    if (IsOnline()) return _roomNetwork.OnRoomLoaded();
    if (!Initialized()) Initialize();
    OnRoomEvent(
        DynamicServerStub::GetRoomEventData(*_roomConnectionData, _battleSettings, _profile, _overridePlayerTeam));
    OnRoomStarted();
    UpdateMaserClient(_profile.Id());
}

void RoomManager::QuitRoom() {
    if (!_isInRoom) return;
    _sceneLoader.LoadMenu();
    if (IsOnline()) _roomNetwork.QuitRoom();
    _isInRoom = false;
    _preventDoubleStart = false;
    if (_tutorialService) _tutorialService->HandleTutorialTrigger(TutorialTriggerType::LeaveBattle, "");
}

void RoomManager::OnRoomEvent(const std::shared_ptr<RoomEventData>& data) {
    auto previous = _roomData;
    _roomData = data;
    FollowFinishTimestamp();
    for (auto& user : data->Users) RegisterUser(user);
    if (!previous) {
        OnRoomReady();
    } else if (previous->State == RoomState::Running) {
        return;
    }
    if (data->State == RoomState::Running) OnRoomStarted();
}

/// An offline battle waits with the game, or there would be none left for whoever pauses it for long.
static float BattleClock(bool isOnline) {
    return isOnline ? Time::UnscaledNow() : Time::Now();
}

/// The end is told by the calendar, but comes evenly, though the machine's clock is set meanwhile or the machine
/// sleeps.
void RoomManager::FollowFinishTimestamp() {
    const double left = double(_roomData->FinishTimestamp) - double(ServerUtcTime::Seconds());
    _finishTime = BattleClock(IsOnline()) + float(left);
}

void RoomManager::OnRoomStarted() {
    if (_preventDoubleStart || !_roomData) return;  // a state that comes later will tell that it runs
    _preventDoubleStart = true;
    ReportStart();
    _roomData->SetRoomStarted();
    OnBattleStart();
}

void RoomManager::ReportStart() {
    ProfileRef player = TryGetPlayer(_profile.Id());
    if (!player || !_maps.HasMap(_roomData->MapId)) return;
    _analytics.LogBattleStarted(_roomData->UniqueRoomId, _roomData->Type, *player,
                                _maps.GetMapData(_roomData->MapId).Name, _roomData->MaxRoundTime - RemainingSeconds());
}

RoomManager::ProfileRef RoomManager::RegisterUser(const std::shared_ptr<RoomUserData>& userData) {
    auto profile = std::make_shared<BattleProfile>(userData, _tablesManager);
    std::erase_if(_allProfiles, [&](auto& known) { return known->Id() == profile->Id(); });
    _playerById.Remove(profile->Id());
    _allProfiles.push_back(profile);
    _playerById.Add(profile->Id(), profile);
    if (profile->IsActive()) _onlinePlayersIds.insert(profile->Id());
    return profile;
}

void RoomManager::OnUserJoined(const std::shared_ptr<RoomUserData>& userData) {
    if (!_roomData) return;  // the room's first state will list him
    std::erase_if(_roomData->Users, [&](auto& known) { return known->Id == userData->Id; });
    _roomData->Users.push_back(userData);
    OnPlayerJoin(RegisterUser(userData));
}

void RoomManager::RegisterFakeUser(const std::shared_ptr<RoomUserData>& userData) {
    if (!_roomData) throw InvalidOperationError("There is no room yet for " + userData->Name);
    OnUserJoined(userData);
}

void RoomManager::OnUserLeft(int userId) {
    _onlinePlayersIds.erase(userId);
    if (auto profile = TryGetPlayer(userId)) OnPlayerLeft(profile);
}

void RoomManager::UpdateMaserClient(int masterId) {
    bool wasMaster = IsMaster();
    _masterClient = masterId;
    if (wasMaster && !IsMaster()) OnPlayerCeasedToBeMaster();
    if (!wasMaster && IsMaster()) OnPlayerBecameMaster();
    OnMasterClientUpdated(masterId);
}

void RoomManager::FinishBattle() {
    if (_roomData) _roomData->SetRoomFinished();
    _preventDoubleStart = false;
    _masterClient = UNDEFINED_MASTER_CLIENT;
}

void RoomManager::OnResultReceived(const std::shared_ptr<BattleResult>& result) {
    _roundResults = result;
    for (auto& profile : _allProfiles) {
        auto own = std::ranges::find(result->UserResults, profile->Id(), [](auto& entry) { return entry->UserId; });
        if (own != result->UserResults.end()) profile->SetResults(*own);
    }
    OnBattleFinished(result);
}

void RoomManager::HandleBattleResult(const std::shared_ptr<BattleResult>& result) {
    _lastBattleReward = result;
    RewardDuplicationProcessed = false;
}

// ---- questions ----

RoomManager::ProfileRef RoomManager::GetPlayer() const {
    return GetPlayer(_profile.Id());
}

RoomManager::ProfileRef RoomManager::GetPlayer(int playerId) const {
    if (const ProfileRef* profile = _playerById.Find(playerId)) return *profile;
    Log::Error("No player with id" + std::to_string(playerId));
    throw KeyNotFoundError();
}

RoomManager::ProfileRef RoomManager::TryGetPlayer(int playerId) const {
    const ProfileRef* profile = _playerById.Find(playerId);
    return profile ? *profile : nullptr;
}

bool RoomManager::IsAlly(int userId) const {
    return AreAllies(userId, _profile.Id());
}

bool RoomManager::AreAllies(int userIdA, int userIdB) const {
    if (userIdA == userIdB) return true;
    return TeamsEnabled() && GetPlayerTeam(userIdA) == GetPlayerTeam(userIdB);
}

bool RoomManager::IsMaster() const {
    return _masterClient == _profile.Id();
}

const GameModeSettings* RoomManager::FindModeSettings(VessikRoomType mode) const {
    const StaticGameData* data = _staticData.GameData();
    if (!data) return nullptr;
    auto found = std::ranges::find(data->GameModesSettings, mode, &GameModeSettings::GameMode);
    return found == data->GameModesSettings.end() ? nullptr : &*found;
}

int RoomManager::GetPlayerScore(const BattleProfile& player) const {
    const GameModeSettings* mode = FindModeSettings(_battleSettings.Mode);
    if (!mode) return 0;
    int score = 0;
    for (auto& event : mode->BattleEvents) {
        score = IntExtensions::SaturatedSum(score, int64_t{player.GetEventsCount(event.BattleEvent)} * event.Score);
    }
    return score;
}

int RoomManager::GetCountToWin() const {
    const GameModeSettings* mode = FindModeSettings(_battleSettings.Mode);
    return mode && mode->CountToWin ? mode->CountToWin : UsualCountToWin;
}

float RoomManager::GetAverageMmr() const {
    if (_allProfiles.empty()) return 0;
    float sum = 0;
    for (auto& profile : _allProfiles) sum += float(profile->Mmr());
    return sum / float(_allProfiles.size());
}

int RoomManager::GetNpcLevel() const {
    const StaticGameData* data = _staticData.GameData();
    return data && !_allProfiles.empty() ? data->MmrTable.GetCohort(GetAverageMmr()) : 0;
}

const std::vector<BattleEvent>& RoomManager::BattleEvents() const {
    static const std::vector<BattleEvent> none;
    return _roomData ? _roomData->BattleEvents : none;
}

int RoomManager::RemainingSeconds() const {
    if (!_roomData) return 0;
    switch (_roomData->State) {
        case RoomState::Wait:
            return _roomData->MaxRoundTime;
        case RoomState::Running: {
            const double left = std::ceil(_finishTime - BattleClock(IsOnline()));
            return int(std::max(std::min(left, double(_roomData->MaxRoundTime)), 0.0));
        }
        case RoomState::Reset:
        case RoomState::Unknown:
            return 0;
    }
    Log::Error("Unexpected Room state: " + EnumToText(_roomData->State));
    return 0;
}

}  // namespace Corvane::Falvora::Services
