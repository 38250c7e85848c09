#pragma once

#include "presentation/dolls/AircraftDollDataHolder.h"

/// Visual models that are only looked at.
namespace Corvane::Falvora::Effects::Showpiece {

/// The model of an aircraft wears its own paint, shows no flames and doesn't try to fly. Others stay as they are.
void Prepare(SceneObject& model);
/// Their nozzles stay to be seen.
void SwitchOffEngines(const AircraftDollDataHolder& aircraft);
void Paint(const AircraftDollDataHolder& aircraft, const std::shared_ptr<const Material>& skin);

}  // namespace Corvane::Falvora::Effects::Showpiece
