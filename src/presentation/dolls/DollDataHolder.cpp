#include "presentation/dolls/DollDataHolder.h"

#include "engine/anim/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Template.h"
#include "engine/sound/AudioSource.h"
#include "presentation/destruction/DestructionPoint.h"

namespace Corvane::Falvora::Units {

void DollDataHolder::Describe(Type<DollDataHolder>& type) {
    using Self = DollDataHolder;
    type.Fields<&Self::_collider, &Self::_animator, &Self::_chunk, &Self::_destructionPoints,
                &Self::_defaultAudioSource>();
    type.Fields<&Self::_explosionEffect, &Self::_skullExplosionEffect, &Self::_hitEffect, &Self::_damagedSmokeEffect>();
    type.Fields<&Self::_collisionSound, &Self::_flybySound>();
}

bool DollDataHolder::PlayOnce(const std::shared_ptr<SoundClip>& sound, std::string_view group) const {
    if (!_defaultAudioSource || _defaultAudioSource->IsPlaying()) return false;
    _defaultAudioSource->group = NameId(group);
    _defaultAudioSource->PlayOnce(sound);
    return true;
}

}  // namespace Corvane::Falvora::Units
