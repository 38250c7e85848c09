#pragma once

#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora {
inline namespace Units {
class Unit;
}  // namespace Units
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Shows for a second from which side a hit came. Directions are the camera's: z ahead, y up.
class DamageMarker : public Component {
public:
    static constexpr float VISIBILITY_TIME = 1;
    static constexpr float MOVEMENT_TIME = 0.5f;

    static void Describe(Type<DamageMarker>& type);

    /// One that shows already turns there softly.
    void SetupMarker(Unit* shootingUnit, const Vector3& attackDirection);
    /// Clears it when its time is up.
    bool CheckVisibility();
    void Move();
    void Clear();

    /// Shows that one of its images.
    void ActivateMarker(int number);
    /// By the angle from straight ahead.
    static int GetMarkerIndex(float angleDegrees);
    /// From the top, against the clock.
    static float CalculateUIAngleDegrees(const Vector3& attackDirection);

    Vector3 AttackDirection{0};  // zero while it is cleared
    Ref<Unit> ShootingUnit;

private:
    void ShowAt(float degrees);

    Ref<Rect> _rectTransform;
    std::vector<Ref<SceneObject>> _markers;  // from ahead to behind
    std::optional<float> _lastUpdateTime;
    float _degrees = 0, _angularVelocity = 0;
};

}  // namespace Corvane::Falvora::UI
