#pragma once

#include <memory>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

/// Whenever its object is switched on it sounds, and shakes the battle's camera: the nearer, the harder.
class Explosion : public Component {
public:
    void OnEnable() override;
    static void Describe(Type<Explosion>& type);

private:
    void ShakeCamera() const;
    void PlaySound() const;

    float mShakeDistance = 350;                       // m; 0 for no shake
    std::vector<std::shared_ptr<SoundClip>> mSounds;  // any of them
    Ref<AudioSource> mAudioSource;
};

}  // namespace Corvane::Falvora::Effects
