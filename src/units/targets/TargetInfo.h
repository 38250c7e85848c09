#pragma once

#include "engine/base/Math.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Units {

/// How one unit sees one target, and how far its two selected weapons have locked on to it.
class TargetInfo {
public:
    explicit TargetInfo(Units::Target* target) : _target(target) {}

    /// None once it is gone.
    Units::Target* Target() const { return _target.Get(); }

    bool Obstacle = false;           // something blocks the line of sight
    float Distance = 0;              // metres
    float VisualAngle = 3.1415927f;  // off the viewer's nose, radians

    // Within range of the weapon and inside its view. What leaves it loses its lock.
    bool UnderCrosshairPrimary() const { return _underCrosshairPrimary; }
    bool UnderCrosshairSecondary() const { return _underCrosshairSecondary; }
    void SetUnderCrosshairPrimary(bool isUnder);
    void SetUnderCrosshairSecondary(bool isUnder);
    bool UnderCrosshairSecondaryHalfRange = false;

    // 0 to 1; at 1 it is locked.
    float LockingProgressPrimary() const { return _lockingProgressPrimary; }
    float LockingProgressSecondary() const { return _lockingProgressSecondary; }
    void LockTargetPrimary(float progress) { _lockingProgressPrimary = Clamp01(_lockingProgressPrimary + progress); }
    void LockTargetSecondary(float progress) {
        _lockingProgressSecondary = Clamp01(_lockingProgressSecondary + progress);
    }
    void ClearPrimaryLockProgress() { _lockingProgressPrimary = 0; }
    void ClearSecondaryLockProgress() { _lockingProgressSecondary = 0; }

    bool UnderLockingPrimary() const { return _lockingProgressPrimary > 0 && !IsLockedPrimary(); }
    bool UnderLockingSecondary() const { return _lockingProgressSecondary > 0 && !IsLockedSecondary(); }
    bool IsLockedPrimary() const { return _lockingProgressPrimary >= 1; }
    bool IsLockedSecondary() const { return _lockingProgressSecondary >= 1; }
    bool IsSelectedInAnyway() const { return _lockingProgressPrimary > 0 || _lockingProgressSecondary > 0; }

private:
    Ref<Units::Target> _target;
    bool _underCrosshairPrimary = false, _underCrosshairSecondary = false;
    float _lockingProgressPrimary = 0, _lockingProgressSecondary = 0;
};

inline void TargetInfo::SetUnderCrosshairPrimary(bool isUnder) {
    _underCrosshairPrimary = isUnder;
    if (!isUnder) ClearPrimaryLockProgress();
}
inline void TargetInfo::SetUnderCrosshairSecondary(bool isUnder) {
    _underCrosshairSecondary = isUnder;
    if (!isUnder) ClearSecondaryLockProgress();
}

}  // namespace Corvane::Falvora::Units
