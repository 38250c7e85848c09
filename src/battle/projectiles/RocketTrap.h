#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora {

inline namespace Units {
class Target;
class Unit;
}  // namespace Units

inline namespace Battle {

/// A decoy flare: it burns for a while, slowed by the air, and fades. A missile that falls for it chases its target.
class RocketTrap : public Component {
public:
    float TimeToLiveMax = 10;  // seconds until it begins to fade

    void Setup(Unit& unit, const Vector3& velocity);

    /// That a missile which could fall for it does.
    float AvoidChance() const { return _avoidChance; }
    Units::Target* Target() const { return _target.Get(); }
    /// None once the aircraft is gone.
    Unit* OwnerUnit() const { return _ownerUnit.Get(); }

    void OnValidate() override;
    void OnStep() override;
    void OnFrame() override;
    static void Describe(Type<RocketTrap>& type);

private:
    Routine FadeOut();

    float _avoidChance = 0.5f;
    Ref<LensFlare> _flare;
    Ref<Units::Target> _target;
    Ref<RigidBody> _rigidbody;
    Ref<Unit> _ownerUnit;
    float _timeToLive = 0;
    bool _isFading = false;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
