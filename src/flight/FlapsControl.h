#pragma once

#include "core/Namespaces.h"
#include "engine/anim/Animator.h"

namespace Corvane::Aldrix {

class PhysicalAircraft;

/// Flaps by themselves: out while the aircraft is slow, in while it is fast. Slats and air brake of its model follow.
class FlapsControl : public Component {
public:
    static constexpr const char* BREAK_ANIMATION_NAME = "Brake";
    static constexpr const char* SLAT_ANIMATION_NAME = "Slat";
    static inline const NameId Brake{BREAK_ANIMATION_NAME}, Slat{SLAT_ANIMATION_NAME};

    void OnCreate() override;
    void OnStart() override;
    void OnStep() override;
    static void Describe(Type<FlapsControl>& type);

private:
    float _flapsFullRetractSpeed = 139, _flapsFullExtractSpeed = 100;  // m/s
    float _aoaCompensation = 0.4f;                                     // authored only
    Ref<Animator> _animator;
    Ref<PhysicalAircraft> _aircraft;
    bool _hasBreakAnimation = false, _hasSlatAnimation = false;
};

}  // namespace Corvane::Aldrix
