#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Model::ItemGroup {

// The server sorts items into groups. S, L, M and H stand for weapons of the special, light, medium and heavy class.

inline constexpr int PLANES_KEY = 1;
inline constexpr int CANNONS_KEY = 2;
inline constexpr int MISSILES_S_KEY = 3, MISSILES_L_KEY = 10, MISSILES_M_KEY = 13, MISSILES_H_KEY = 16;
inline constexpr int BOMBS_S_KEY = 4, BOMBS_L_KEY = 11, BOMBS_M_KEY = 14, BOMBS_H_KEY = 17;
inline constexpr int ROCKET_S_KEY = 5, ROCKET_L_KEY = 12, ROCKET_M_KEY = 15, ROCKET_H_KEY = 18;
inline constexpr int PLANE_SKINS_KEY = 7;
inline constexpr int STRUCTURES_KEY = 8;
inline constexpr int MOTHERSHIPS_KEY = 9;
inline constexpr int ENGINE_FIRE_KEY = 19;
inline constexpr int ROCKET_SMOKE_KEY = 20;
inline constexpr int PLANE_LABEL_KEY = 21;
inline constexpr int TRAPS_KEY = 22;
inline constexpr int KITS_KEY = 23;
inline constexpr int AIR_DEFENCE_KEY = 24;

}  // namespace Corvane::Falvora::Model::ItemGroup
