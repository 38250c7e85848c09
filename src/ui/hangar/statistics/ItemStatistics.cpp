#include "ui/hangar/statistics/ItemStatistics.h"

#include "data/ParameterIdMethods.h"
#include "units/aircraft/AircraftTuning.h"
#include "units/aircraft/WeaponAirdynamics.h"

namespace Corvane::Falvora::UI::ItemStatistics {

template <class Key>
static float FindOrZero(const Dictionary<Key, float>& values, Key key) {
    const float* value = values.Find(key);
    return value && std::isfinite(*value) ? *value : 0;
}

static float ScaleOf(ParameterId stat) {
    constexpr float KmhPerMetreASecond = 3.6f;
    return stat == ParameterId::Speed ? KmhPerMetreASecond : 1;
}

const std::vector<ParameterId>& OfAircraft() {
    static const std::vector Stats{ParameterId::Hitpoints, ParameterId::Speed, ParameterId::Fuel, ParameterId::Mass};
    return Stats;
}

std::vector<ParameterId> Showable(std::vector<ParameterId> parameters) {
    std::erase_if(parameters, std::not_fn(ParameterIdMethods::IsUIShowable));
    return parameters;
}

float ValueOf(ParameterId stat, const Aircraft& aircraft) {
    if (stat != ParameterId::Mass) return aircraft.GetValueById(stat) * ScaleOf(stat);
    auto tuning = LoadTuningFor(aircraft);
    return tuning ? tuning->Mass() + AircraftCalculations::CreatePhysicalModificationFor(aircraft).Mass : 0;
}

float MaximumOf(ParameterId stat, const AircraftTable& table) {
    return stat == ParameterId::Mass ? table.MaxMass : FindOrZero(table.MaxParameters, stat) * ScaleOf(stat);
}

float ValueOf(ParameterId stat, const Weapon& weapon) {
    if (stat == ParameterId::Mass) return weapon.Mass() + weapon.AmmoMass();
    const float shotsPerSecond = weapon.FireDelay() > 0 ? 1 / weapon.FireDelay() : 0;
    if (stat == ParameterId::FireDelay) return shotsPerSecond;
    if (stat == ParameterId::Dps) return weapon.AvgDamage() * shotsPerSecond;
    return weapon.GetValueById(stat) * ScaleOf(stat);
}

float MaximumOf(ParameterId stat, ProjectileBehaviourType behaviour, const WeaponTable& table) {
    if (stat == ParameterId::Mass) return FindOrZero(table.MaxMass, behaviour);
    if (stat == ParameterId::FireDelay) return FindOrZero(table.MaxFireDelay, behaviour);
    if (stat == ParameterId::Dps) return FindOrZero(table.MaxDps, behaviour);
    const auto* maxima = table.MaxParameters.Find(stat);
    return maxima ? FindOrZero(*maxima, behaviour) * ScaleOf(stat) : 0;
}

}  // namespace Corvane::Falvora::UI::ItemStatistics
