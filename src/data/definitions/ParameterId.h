/*
 * Lists the item properties and registers them for conversion to and from text, which is how the
 * keys in the server's upgrade data are matched to numbers. The spelling of an enumerator is
 * therefore part of the data format, and renaming one makes its key unknown to StaticItemParser.
 */
#pragma once

#include "core/Namespaces.h"
#include "engine/base/EnumNames.h"

namespace Corvane::Falvora::Model {

/// The numbered properties of items. The server writes their names.
enum class ParameterId {
    Hitpoints = 0,
    EnginePower = 1,
    Fuel = 2,
    FuelRegen = 3,
    FuelSpend = 4,
    RadarRange = 5,
    SearchTargetsRange = 6,
    RadarPower = 7,
    Visibility = 8,
    EngineThrustForce = 9,
    AfterburnerCoef = 10,
    HalvingAltitude = 11,
    LiftFullCoef = 12,
    SoundBarrier = 13,

    MinDamage = 100,
    Mobility = 101,
    FireDelay = 102,
    ReloadPeriod = 103,
    ReloadCount = 104,
    AmmoCount = 105,
    ClipSize = 106,
    LockTime = 107,
    LockCount = 108,
    EMPTY = 109,
    Overheat = 110,
    Cooling = 111,
    DamageRadius = 112,
    Impulse = 113,
    Range = 114,
    Mass = 115,
    TimeToLive = 116,
    LockCone = 117,
    Speed = 118,
    MaxDamage = 119,
    HitRadius = 120,
    Accuracy = 121,
    FullDrag = 122,
    AmmoMass = 123,
    OptimalRange = 124,

    CannonsCount = 200,
    Count = 300,
    Chance = 301,

    Undefined = 999,
    Dps = 1000  // damage per second, which only the menus show
};

}  // namespace Corvane::Falvora::Model

// The name lookup is given the range 0 to 1000, so an enumerator beyond it needs a wider one. The
// specialization stands outside `Corvane`, as it has to be in a namespace that encloses the
// template.
template <>
struct Kite::EnumMembers<Corvane::Falvora::ParameterId> : Kite::EnumRange<Corvane::Falvora::ParameterId, 0, 1000> {};
