#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Battle {

/// What the list of kills says of a death.
enum class KillType { None = 0, GroundKill = 1, SelfKill = 2, RocketKill = 3, GunKill = 4 };

}  // namespace Corvane::Falvora::Battle
