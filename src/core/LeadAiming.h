#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Utilities {

namespace Utility {

/// Where to aim so that a shot of even speed meets a target that flies straight on.
Vector3 FirstOrderIntercept(const Vector3& shooterPosition, const Vector3& shooterVelocity, float shotSpeed,
                            const Vector3& targetPosition, const Vector3& targetVelocity);

/// The shot's flight time, from what the shooter sees of the target; 0 if it can't be hit.
float FirstOrderInterceptTime(float shotSpeed, const Vector3& targetRelativePosition,
                              const Vector3& targetRelativeVelocity);

}  // namespace Utility

}  // namespace Corvane::Falvora::Utilities
