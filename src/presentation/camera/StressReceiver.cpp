#include "presentation/camera/StressReceiver.h"

#include "engine/base/Noise.h"
#include "engine/scene/Time.h"

namespace Corvane::Falvora::Effects {

void StressReceiver::Describe(Type<StressReceiver>& type) {
    type.Fields<&StressReceiver::TraumaExponent, &StressReceiver::MaximumAngularShake,
                &StressReceiver::MaximumTranslationShake>();
    type.RunsAt(FrameOrder::BattleCamera);
}

/// Three independent values from -1 to 1.
static Vector3 ShakeNoise(float firstChannel) {
    constexpr float Pace = 25;
    const float at = Pace * Time::SceneTime();
    return Vector3{Noise(firstChannel, at), Noise(firstChannel + 1, at), Noise(firstChannel + 2, at)} * 2.0f -
           Vector3(1);
}

void StressReceiver::OnFrame() {
    const float shake = std::pow(_trauma, TraumaExponent);
    if (shake > 0) {
        Apply(MaximumTranslationShake * ShakeNoise(0) * shake, MaximumAngularShake * ShakeNoise(3) * shake);
        _trauma = Clamp01(_trauma - Time::Delta());
    } else if (_lastPosition != ZeroVector || _lastRotation != ZeroVector) {
        Apply(ZeroVector, ZeroVector);
    }
}

void StressReceiver::Apply(const Vector3& position, const Vector3& rotation) {
    SceneObject& object = Object();
    object.SetLocalPosition(object.LocalPosition() + position - _lastPosition);
    object.SetLocalRotation(FromEulerDegrees(ToEulerDegrees(object.LocalRotation()) + rotation - _lastRotation));
    _lastPosition = position;
    _lastRotation = rotation;
}

}  // namespace Corvane::Falvora::Effects
