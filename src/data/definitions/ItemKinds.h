/*
 * Gives fixed numbers to the kinds and properties of items; as they are shared with the server, an
 * existing number can't be changed on this side alone.
 */
#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Model {

// What items are, in the numbers that the server sends.

/// Which table an item key belongs to.
enum class TableId {
    None = 0,
    Aircrafts = 1,
    Weapons = 2,
    Motherships = 3,
    Structures = 4,
    AirDefence = 5,
    Cosmetics = 6,
    Traps = 7,
    Kits = 8
};

enum class Rarity { Standart = 0, Premium = 1, Legemdary = 2, Unique = 3 };

enum class FlagId {
    None = 0,
    USA = 1,
    Russia = 2,
    UnitedKingdom = 3,
    SovietUnion = 4,
    French = 5,
    Germany = 6,
    Sweden = 7
};

enum class WeaponType { Cannon = 0, Light = 1, Medium = 2, Heavy = 3, Special = 4 };
// StaticItemParser derives this and `WeaponType` from the item group, except that structures and
// air defence bring their own type and become either `Cannon` or `Missile` here.
enum class ProjectileBehaviourType { Cannon = 0, Missile = 1, Rocket = 2, Bomb = 3 };
enum class WeaponIconId { LightMissile = 0, HeavyMissile = 1, Bomb = 2, Unguided = 3 };
enum class LaunchType { Forward = 0, FreeFall = 1 };
enum class GuidanceType { Simple = 0, Predictive = 1 };
enum class CrosshairId { Cannon = 0, Missile = 1, UnguidedMissile = 2, TrackingMissile = 3, Bomb = 4 };

// The order differs from that of the groups, so the type can't be computed from the key: groups 7,
// 19, 20 and 21 become 0, 2, 3 and 1.
enum class CosmeticsType { PlaneSkin = 0, PlaneLabel = 1, EngineFire = 2, RocketSmoke = 3 };

}  // namespace Corvane::Falvora::Model
