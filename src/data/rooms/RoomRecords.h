#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/BattleStatistics.h"
#include "data/VessikRoomType.h"
#include "data/items/RawProfileItemData.h"
#include "engine/scene/Time.h"

namespace Corvane::Falvora::Model {

enum class RoomState {
    Unknown = -1,
    Wait = 0,  // for the battle to start
    Running = 1,
    Reset = 2  // the battle is over
};

/// The room into which the server has put the player.
struct RoomJoinedData {
    static constexpr int TAUREL_DEFAULT_PORT = 9090;

    static void Describe(JsonRecord<RoomJoinedData>& json);

    int MapKey = 0;
    int RoomId = 0;
    std::string UniqueRoomId;
    int IntRoomId = 0;  // by which the battle server knows the room
    bool IsCustom = false;
    bool IsNew = false;
    VessikRoomType Type = VessikRoomType::All;
    std::string TaurelAddress;  // of the battle server: "host:port"

    // Taken from the address by the room manager.
    std::string Ip;
    int Port = TAUREL_DEFAULT_PORT;
};

/// The items that a participant brings into the battle.
struct RoomUserInventory {
    static void Describe(JsonRecord<RoomUserInventory>& json);

    std::vector<RawBattleItem> Items;      // of all kinds
    std::vector<RawBattleItem> RootItems;  // those among them that sit in no slot of another
};

/// A participant: a player, a computer pilot, or what a battle lets fight on a side of its own accord.
struct RoomUserData {
    static void Describe(JsonRecord<RoomUserData>& json);

    std::string Name;
    int Level = 0;
    int Id = 0;  // unique within the room
    bool IsBot = false;
    int Team = 0;
    bool IsActive = true;  // else he has left, but his points still count
    int ActiveItem = 0;    // position of the aircraft that he flies
    int Mmr = 0;
    RoomUserInventory RawInventory;
    BattleStatistics Statistics = NoBattleStatistics();
};

/// How the room and its battle stand.
struct RoomEventData {
    static void Describe(JsonRecord<RoomEventData>& json);

    void SetRoomStarted() { State = RoomState::Running; }
    void SetRoomFinished() { State = RoomState::Reset; }
    void SetFinishTimestamp(int64_t timestamp) { FinishTimestamp = timestamp; }

    int RoomId = 0;
    std::string UniqueRoomId;
    int IntRoomId = 0;
    VessikRoomType Type = VessikRoomType::All;
    std::vector<std::shared_ptr<RoomUserData>> Users;
    RoomState State = RoomState::Unknown;
    int CurrentSecond = 0;
    int64_t FinishTimestamp = 0;  // Unix seconds when the battle ends
    int RespawnSeconds = RespawnPause;
    bool IsTeamRequired = false;
    bool IsCustom = false;
    int CreatorLevel = 0;
    int RequiredLevel = 0;
    int MapId = 0;
    int MaxRoundTime = 0;                   // seconds
    std::vector<BattleEvent> BattleEvents;  // those that count in this room
    int MaxUsersCount = 0;
};

/// How long it usually takes to find a room.
struct RoomWaitMatchingData {
    static void Describe(JsonRecord<RoomWaitMatchingData>& json);

    float ElapsedSinceStart() const { return Time::Now() - StartWaitingTime; }

    int AvgWaitTime = 0;         // seconds
    float StartWaitingTime = 0;  // when the estimate came, by the game's clock
};

/// What the player reads about a game mode.
namespace VessikRoomTypeMethods {
std::string GetLocalizedName(VessikRoomType gameMode);
std::string GetLocalizedDescription(VessikRoomType gameMode);
}  // namespace VessikRoomTypeMethods

}  // namespace Corvane::Falvora::Model
