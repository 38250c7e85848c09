#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora {

inline namespace Effects {
class DestructionPoint;
}

inline namespace Units {

/// What the animator of a model does with landing gear, canopy and weapon bays.
enum class AircraftPartAnimationState { Default = 0, Off = 1, On = 2 };

/// The table of contents of a unit's visual model, on its root: whatever the game moves, plays or shows on the model is
/// found here. Authored with the model and only read by the game. These parameters of the animator belong to it, as far
/// as the kind of unit has the parts:
///
///     integers ChassisState, CanopyState, WeaponState, CannonState, as in AircraftPartAnimationState
///     numbers  WingState, Brake, Slat, Speed
///     switches named like each weapon slot's animation
class DollDataHolder : public Component {
public:
    using Effect = std::shared_ptr<Template>;
    using ClipList = std::vector<std::shared_ptr<SoundClip>>;

    /// What can be hit and aimed at.
    Kite::Collider* Collider() const { return _collider.Get(); }
    Kite::Animator* Animator() const { return _animator.Get(); }
    const Effect& ExplosionEffect() const { return _explosionEffect; }
    const Effect& SkullExplosionEffect() const { return _skullExplosionEffect; }  // in its place on a holiday
    const Effect& HitEffect() const { return _hitEffect; }
    const Effect& DamagedSmokeEffect() const { return _damagedSmokeEffect; }
    /// Its children are the pieces into which the unit breaks.
    SceneObject* Chunk() const { return _chunk.Get(); }
    /// Where damage shows as fire and smoke.
    const std::vector<Ref<DestructionPoint>>& DestructionPoints() const { return _destructionPoints; }
    const ClipList& CollisionSound() const { return _collisionSound; }  // any of them
    const ClipList& FlybySound() const { return _flybySound; }          // any of them
    /// For short sounds and for the cockpit's voice.
    AudioSource* DefaultAudioSource() const { return _defaultAudioSource.Get(); }
    /// There, in that group of the mixer. False if something is heard there already, or the model has no such source.
    bool PlayOnce(const std::shared_ptr<SoundClip>& sound, std::string_view group) const;

    static void Describe(Type<DollDataHolder>& type);

private:
    Ref<Kite::Collider> _collider;
    Ref<Kite::Animator> _animator;
    Effect _explosionEffect, _skullExplosionEffect, _hitEffect, _damagedSmokeEffect;
    Ref<SceneObject> _chunk;
    std::vector<Ref<DestructionPoint>> _destructionPoints;
    ClipList _collisionSound, _flybySound;
    Ref<AudioSource> _defaultAudioSource;
};

}  // namespace Units
}  // namespace Corvane::Falvora
