#pragma once

#include <cstdint>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Battle {

/// What an entity of the battle link stands for; the first byte of its creation data.
enum class TaurelEntityType : std::uint8_t {
    Aircraft = 0,
    Projectile = 1,
    Mothership = 2,
    Structure = 3,
    AirDefence = 4
};

}  // namespace Corvane::Falvora::Battle
