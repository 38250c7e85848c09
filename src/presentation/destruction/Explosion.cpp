#include "presentation/destruction/Explosion.h"

#include "engine/base/Random.h"
#include "engine/sound/AudioSource.h"
#include "presentation/camera/PlayerCamera.h"

namespace Corvane::Falvora::Effects {

void Explosion::Describe(Type<Explosion>& type) {
    type.Fields<&Explosion::mShakeDistance, &Explosion::mSounds, &Explosion::mAudioSource>();
}

void Explosion::OnEnable() {
    ShakeCamera();
    PlaySound();
}

void Explosion::ShakeCamera() const {
    constexpr float Strongest = 2;
    if (!PlayerCamera::Instance) return;
    const float distance = Distance(PlayerCamera::Instance->Object().Position(), Object().Position());
    if (distance < mShakeDistance) PlayerCamera::Shake(Strongest * (1 - distance / mShakeDistance), 1, true);
}

void Explosion::PlaySound() const {
    if (mSounds.empty() || !mAudioSource) return;
    const std::shared_ptr<SoundClip>& sound = Random::Shared().Element(mSounds);
    if (!sound) return;
    mAudioSource->pitch = Random::Shared().Range(0.95f, 1.0f);
    mAudioSource->PlayOnce(sound);
}

}  // namespace Corvane::Falvora::Effects
