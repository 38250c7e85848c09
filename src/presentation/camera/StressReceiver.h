#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

/// Throws its object about, the more the worse it was hit, and calms down within a second. Whatever else moves the
/// object, it ends where it would be without this.
class StressReceiver : public Component {
public:
    static void Describe(Type<StressReceiver>& type);

    /// 1 is as bad as it gets.
    void InduceStress(float Stress) { _trauma = Clamp01(_trauma + Stress); }

    void OnFrame() override;

private:
    void Apply(const Vector3& position, const Vector3& rotation);

    float _trauma = 0;
    Vector3 _lastPosition{0}, _lastRotation{0};  // what is applied now

    float TraumaExponent = 1;
    Vector3 MaximumAngularShake{5};          // degrees
    Vector3 MaximumTranslationShake{0.75f};  // m
};

}  // namespace Corvane::Falvora::Effects
