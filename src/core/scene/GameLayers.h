#pragma once

#include "engine/scene/Layers.h"

namespace Corvane::Falvora {

/// The layers of the game's objects, besides the engine's own "Default" and "Water".
namespace GameLayers {

inline constexpr int LocalPlayer = 8;  // all that belongs to the player's aircraft
inline constexpr int Enemy = 9;        // all other units, allies included
inline constexpr int Distortion = 10;  // heat haze
inline constexpr int Projectile = 11;
inline constexpr int Hide_1 = 12;  // scenery that is seen from near only: the nearest ...
inline constexpr int Hide_2 = 13;
inline constexpr int Hide_3 = 14;  // ... and the farthest
inline constexpr int Debris = 15;

/// Land, buildings and units: what stops a shot or a look.
inline constexpr Kite::Layers::Mask Solid =
    1u << Kite::Layers::Default | 1u << LocalPlayer | 1u << Enemy | 1u << Hide_1 | 1u << Hide_2 | 1u << Hide_3;

/// Before any file is read that names one.
inline void SetNames() {
    using Kite::Layers::SetName;
    SetName(LocalPlayer, "LocalPlayer");
    SetName(Enemy, "Enemy");
    SetName(Distortion, "Distortion");
    SetName(Projectile, "Projectile");
    SetName(Hide_1, "Hide_1");
    SetName(Hide_2, "Hide_2");
    SetName(Hide_3, "Hide_3");
    SetName(Debris, "Debris");
}

}  // namespace GameLayers
}  // namespace Corvane::Falvora
