#include "units/aircraft/AircraftTuning.h"

#include "engine/scene/World.h"

namespace Corvane::Falvora::Units {

std::shared_ptr<PhysicalSettings> LoadTuningFor(const Aircraft& item) {
    auto authored =
        World::Current().GetAssets().Load<PhysicalSettings>("Dolls/PhysicalSettings/" + item.ResourcesName());
    if (!authored) return nullptr;

    auto settings = std::make_shared<PhysicalSettings>(*authored);
    settings->Initialize();
    settings->FitTo({.Speed = item.Speed(),
                     .AfterburnerCoef = item.AfterburnerCoef(),
                     .EngineThrustForce = item.EngineThrustForce(),
                     .HalvingAltitude = item.HalvingAltitude(),
                     .Mass = item.Mass(),
                     .LiftFullCoef = item.LiftFullCoef(),
                     .SoundBarrier = item.SoundBarrier()});
    return settings;
}

}  // namespace Corvane::Falvora::Units
