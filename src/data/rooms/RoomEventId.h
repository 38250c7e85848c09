#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Model {

/// What a "RoomEvent" is about.
enum class RoomEventId {
    UnexpectedError = 0,
    Wait = 1,
    Start = 2,
    Reset = 3,
    Finish = 4,
    RoundFinished = 5,
    RoundStart = 6,
    PlayerJoined = 7,
    PlayerLeft = 8,
    PlayerKill = 9,
    RoomData = 10,
    ResultStat = 11,
    PlayerRespawn = 12,
    PlayerRespawnAllowed = 13,
    PlayerDisconnect = 14,  // the server has thrown the player out
    PlayerUseItem = 15,
    PlayerChangedTeam = 16,
    UsersRespawn = 17,
    RoomCreate = 18,
    RoomLoaded = 19,
    DroppedChests = 20,
    RoomUserEvents = 22,
    PlayerUpdateBattleKit = 23,
    PlayerTookSpawnItem = 24,
    LogicEvent = 25  // see BattleEvent
};

}  // namespace Corvane::Falvora::Model
