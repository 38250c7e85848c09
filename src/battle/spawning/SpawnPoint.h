#pragma once

#include "core/Namespaces.h"
#include "presentation/dolls/MothershipModel.h"

namespace Corvane::Falvora::Battle {

/// A place on the map where units of one side come into the battle.
class SpawnPoint : public Component {
public:
    int Team() const { return _team; }
    void SetTeam(int team) { _team = team; }

    static void Describe(Type<SpawnPoint>& type) { type.Field<&SpawnPoint::_team>("team"); }

private:
    int _team = 0;
};

class AircraftSpawnPoint : public SpawnPoint {
public:
    using Base = SpawnPoint;

    float initialEnginePower = 0;  // 0 to 1, where the throttle stands
    int initialSpeed = 0;          // m/s, along the nose

    static void Describe(Type<AircraftSpawnPoint>& type) {
        type.Fields<&AircraftSpawnPoint::initialEnginePower, &AircraftSpawnPoint::initialSpeed>();
    }
};

class MothershipSpawnPoint : public SpawnPoint {
public:
    using Base = SpawnPoint;

    MothershipModel Model() const { return _mothershipModel; }

    static void Describe(Type<MothershipSpawnPoint>& type) { type.Fields<&MothershipSpawnPoint::_mothershipModel>(); }

private:
    MothershipModel _mothershipModel = MothershipModel::FlyingFortressCarrier;
};

/// The place of one gun or launcher of the air defence.
class GroundUnitSpawnPoint : public SpawnPoint {
public:
    using Base = SpawnPoint;

    int AirDefenceKey = 272;  // the item that stands here

    static void Describe(Type<GroundUnitSpawnPoint>& type) { type.Fields<&GroundUnitSpawnPoint::AirDefenceKey>(); }
};

}  // namespace Corvane::Falvora::Battle
