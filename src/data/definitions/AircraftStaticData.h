/*
 * Holds the data of one aircraft: plain fields with a single value, and parameters with a value
 * per upgrade level, which enter themselves into the inherited `DeclaredParameters` when they are
 * constructed.
 */
#pragma once

#include "data/definitions/BaseStaticData.h"

namespace Corvane::Falvora::Model {

struct AircraftStaticData : BaseStaticData {
    static void Describe(JsonRecord<AircraftStaticData>& json);

    std::string RoleKey;  // term
    std::string ShortName;
    FlagId Flag = FlagId::None;
    float Mass = 0;
    int RespawnCount = 0;
    // From here to `HalvingAltitude` each name is a `ParameterId` as well, but none is declared as
    // a parameter, so an upgrade group that names one gets an error in the log and no value.
    float AfterburnerCoef = 0;
    float LiftFullCoef = 0;
    float SoundBarrier = 0;
    float HalvingAltitude = 0;

    Parameter<float> Hitpoints{DeclaredParameters, ParameterId::Hitpoints};
    Parameter<float> Fuel{DeclaredParameters, ParameterId::Fuel};
    Parameter<float> FuelRegen{DeclaredParameters, ParameterId::FuelRegen};
    Parameter<float> FuelSpend{DeclaredParameters, ParameterId::FuelSpend};
    Parameter<int> RadarRange{DeclaredParameters, ParameterId::RadarRange};
    Parameter<float> Visibility{DeclaredParameters, ParameterId::Visibility};
    Parameter<float> RadarPower{DeclaredParameters, ParameterId::RadarPower};
    Parameter<float> Speed{DeclaredParameters, ParameterId::Speed};
    Parameter<float> EngineThrustForce{DeclaredParameters, ParameterId::EngineThrustForce};
};

}  // namespace Corvane::Falvora::Model
