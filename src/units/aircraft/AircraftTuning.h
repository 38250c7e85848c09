#pragma once

#include <memory>
#include "data/items/Aircraft.h"
#include "flight/PhysicalSettings.h"

namespace Corvane::Falvora::Units {

/// A copy of the flight tuning of its type, fitted to this aircraft's values. None if the type has no tuning.
std::shared_ptr<PhysicalSettings> LoadTuningFor(const Aircraft& item);

}  // namespace Corvane::Falvora::Units
