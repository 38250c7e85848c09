#pragma once

namespace Corvane::Falvora {
inline namespace Effects {

/// Shakes the camera of a battle; a component of its rig.
class ICameraShakeController {
public:
    virtual ~ICameraShakeController() = default;
    /// `stress` also throws it about.
    virtual void Shake(float intensity, float time, bool stress) = 0;
};

}  // namespace Effects
}  // namespace Corvane::Falvora
