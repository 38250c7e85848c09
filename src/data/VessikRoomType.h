#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Model {

/// The game mode of a room, as the servers number it.
enum class VessikRoomType : int {
    All = 0,
    DeathMatch = 1,
    TeamDeathMatch = 2,
    TeamSquad = 3,
    HardcoreSquad = 4,
    BeginnerTdm = 5,
    BombMode = 6,
    TeamDeathMatchWithBomb = 7,
    DuelMode = 8,
    FortressDefence = 9,
    AwpMode = 10,
    Mothership = 11,
    PathFlight = 15,
    InitialTutorial = 100,
    WeaponTesting = 200
};

}  // namespace Corvane::Falvora::Model
