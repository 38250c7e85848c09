#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Units {

/// Flies an aircraft. Any number may steer at once: the stick on the screen, keys, a computer pilot, a lesson. Each
/// names itself as the first argument, and what it has said last counts until it says something else or ends. A
/// component that is switched off lets go of all but the throttle and the afterburner, which stay as they were left;
/// the afterburner goes out with the last fuel.
class IInputController {
public:
    virtual ~IInputController() = default;

    // What all say together: sums, which may go beyond 1, and whether any of them says so.
    virtual float Roll() const = 0;
    virtual float Pitch() const = 0;
    virtual float Yaw() const = 0;
    virtual float Throttle() const = 0;
    virtual bool Forsage() const = 0;  // afterburner
    virtual bool Break() const = 0;    // air brake
    virtual bool FireCannon() const = 0;
    virtual bool FireMissiles() const = 0;
    virtual bool UseRocketTraps() const = 0;

    virtual Vector2 View() const = 0;  // where the pilot looks

    // -1 to 1: positive banks to the right, raises the nose, turns to the right.
    virtual void SetRoll(const Tracked& manager, float value) = 0;
    virtual void SetPitch(const Tracked& manager, float value) = 0;
    virtual void SetYaw(const Tracked& manager, float value) = 0;
    virtual void SetThrottle(const Tracked& manager, float value) = 0;
    virtual void SetForsage(const Tracked& manager, bool value) = 0;
    virtual void SetBreak(const Tracked& manager, bool value) = 0;
    virtual void SetFireCannon(const Tracked& manager, bool value) = 0;
    virtual void SetFireMissiles(const Tracked& manager, bool value) = 0;
    virtual void SetUseRocketTraps(const Tracked& manager, bool value) = 0;
    virtual void SetView(const Tracked& manager, const Vector2& value) = 0;

    /// The player has changed how he steers.
    virtual void Reinit() = 0;
    /// What this one has said.
    virtual float GetThrottle(const Tracked& manager) = 0;

    // Lessons hold the stick back. What was said before stays as it is.
    virtual void BlockMovement() = 0;
    virtual void SetDefaultRestrictions() = 0;
    virtual void SetRestrictionsOnPitch(float maxPlusPitch, float minMinusPitch) = 0;
    virtual void SetRestrictionsOnRoll(float maxPlusRoll, float minMinusRoll) = 0;
};

}  // namespace Corvane::Falvora::Units
