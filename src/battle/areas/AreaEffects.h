#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora {

inline namespace Units {
class Unit;
}

inline namespace Battle {

/// One thing that an `AreaOfEffect` does to an aircraft. It sits on the zone's object or below it.
class EffectBase : public Component {
public:
    virtual void Apply(Unit& unit) = 0;
};

/// Takes health or gives it.
class HealthEffect : public EffectBase {
public:
    using Base = EffectBase;
    static void Describe(Type<HealthEffect>& type) { type.Fields<&HealthEffect::Amount>(); }

    float Amount = 0;  // health points
};

struct DamageEffect : HealthEffect {
    using Base = HealthEffect;
    void Apply(Unit& unit) override;
};

/// An amount of 0 repairs all.
struct HealEffect : HealthEffect {
    using Base = HealthEffect;
    void Apply(Unit& unit) override;
};

/// The weapons that an effect is for.
enum class Armament { Primary, Secondary, All };

/// Fills clips from the storage.
class ReloadEffect : public EffectBase {
public:
    using Base = EffectBase;
    void Apply(Unit& unit) override;

protected:
    explicit ReloadEffect(Armament armament) : _armament(armament) {}

private:
    Armament _armament;
};

/// Sets what weapons have in their storage.
class RestoreAmmoEffect : public EffectBase {
public:
    using Base = EffectBase;
    static void Describe(Type<RestoreAmmoEffect>& type) { type.Fields<&RestoreAmmoEffect::_count>(); }
    void Apply(Unit& unit) override;

protected:
    explicit RestoreAmmoEffect(Armament armament) : _armament(armament) {}

private:
    Armament _armament;
    int _count = 0;  // 0: what makes a full load together with the clip
};

/// One of these two for certain weapons, which templates know by a name of its own.
template <class Effect, Armament Weapons>
struct EffectFor : Effect {
    using Base = Effect;
    EffectFor() : Effect(Weapons) {}
};

struct ReloadCannon : EffectFor<ReloadEffect, Armament::Primary> {
    using Base = EffectFor;
};
struct ReloadSelectedWeapon : EffectFor<ReloadEffect, Armament::Secondary> {
    using Base = EffectFor;
};
struct RestoreCannonAmmo : EffectFor<RestoreAmmoEffect, Armament::Primary> {
    using Base = EffectFor;
};
struct RestoreSelectedWeaponAmmo : EffectFor<RestoreAmmoEffect, Armament::Secondary> {
    using Base = EffectFor;
};
struct RestoreAllWeaponsAmmo : EffectFor<RestoreAmmoEffect, Armament::All> {
    using Base = EffectFor;
};

/// Fills up the flares.
class RestoreRocketTraps : public EffectBase {
public:
    using Base = EffectBase;
    void Apply(Unit& unit) override;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
