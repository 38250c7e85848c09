#include "core/LeadAiming.h"

namespace Corvane::Falvora::Utilities {

Vector3 Utility::FirstOrderIntercept(const Vector3& shooterPosition, const Vector3& shooterVelocity, float shotSpeed,
                                     const Vector3& targetPosition, const Vector3& targetVelocity) {
    const float time =
        FirstOrderInterceptTime(shotSpeed, targetPosition - shooterPosition, targetVelocity - shooterVelocity);
    return targetPosition + time * targetVelocity;
}

float Utility::FirstOrderInterceptTime(float shotSpeed, const Vector3& targetRelativePosition,
                                       const Vector3& targetRelativeVelocity) {
    constexpr float Slowest = 0.001f;
    const float speedSquared = LengthSquared(targetRelativeVelocity);
    if (speedSquared < Slowest) return 0;

    // The moment at which the target is as far away as the shot has come: a t² + b t + c = 0.
    const float a = speedSquared - shotSpeed * shotSpeed;
    const float b = 2 * Dot(targetRelativeVelocity, targetRelativePosition);
    const float c = LengthSquared(targetRelativePosition);
    if (std::fabs(a) < Slowest) return b < 0 ? -c / b : 0;

    const float determinant = b * b - 4 * a * c;
    if (determinant < 0) return 0;
    if (determinant == 0) return std::max(-b / (2 * a), 0.0f);
    const float root = std::sqrt(determinant);
    const float first = (-b + root) / (2 * a), second = (-b - root) / (2 * a);
    if (first > 0) return second > 0 ? std::min(first, second) : first;
    return std::max(second, 0.0f);
}

}  // namespace Corvane::Falvora::Utilities
