#pragma once

#include "core/Namespaces.h"
#include "engine/anim/Animator.h"

namespace Corvane::Aldrix {

class PhysicalAircraft;

/// Wings that swing back as the aircraft gets faster.
class WingSweepControl : public Component {
public:
    /// Holds them as they are on the ground.
    void EnableHangarPosition(bool enabled) { _hangarPositionEnabled = enabled; }
    void UpdateSweepPositionFromSpeed();

    void OnCreate() override;
    void OnFrame() override;
    static void Describe(Type<WingSweepControl>& type);

private:
    static inline const NameId WingState{"WingState"};

    Ref<Animator> _animator;
    float _maxSweepPosition = 1, _maxSweepSpeed = 220;  // m/s
    float _minSweepPosition = 0.01f;
    float _hangarSweepPosition = 0.01f;
    float _minSweepSpeed = 140;
    bool _test = false;    // authored only
    float _testSweep = 0;  // authored only
    Ref<PhysicalAircraft> _aircraft;
    float _currentPosition = 0;
    float _refPositionVelocity = 0;
    bool _hangarPositionEnabled = false;
};

}  // namespace Corvane::Aldrix
