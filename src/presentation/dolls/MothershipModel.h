#pragma once

namespace Corvane::Falvora {
inline namespace Effects {

/// What a mothership looks like; the names are those of the visual models.
enum class MothershipModel { FlyingFortressCarrier = 0, Nimitz = 1, PlatformBase = 2 };

}  // namespace Effects
}  // namespace Corvane::Falvora
