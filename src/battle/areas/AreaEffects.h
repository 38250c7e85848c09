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

class DamageEffect : public EffectBase {
public:
    using Base = EffectBase;
    float Amount = 0;  ///< health points

    void Apply(Unit& unit) override;
    static void Describe(Type<DamageEffect>& type) { type.Fields<&DamageEffect::Amount>(); }
};

class HealEffect : public EffectBase {
public:
    using Base = EffectBase;
    float Amount = 0;  ///< health points; 0 for all

    void Apply(Unit& unit) override;
    static void Describe(Type<HealEffect>& type) { type.Fields<&HealEffect::Amount>(); }
};

/// Fills the primary weapon's clip from its storage.
class ReloadCannon : public EffectBase {
public:
    using Base = EffectBase;
    void Apply(Unit& unit) override;
};

/// The same for the secondary weapon.
class ReloadSelectedWeapon : public EffectBase {
public:
    using Base = EffectBase;
    void Apply(Unit& unit) override;
};

/// Sets what weapons have in their storage.
class RestoreAmmoEffect : public EffectBase {
public:
    using Base = EffectBase;
    static void Describe(Type<RestoreAmmoEffect>& type) { type.Fields<&RestoreAmmoEffect::_count>(); }

protected:
    int _count = 0;  // 0: what makes a full load together with the clip
};

class RestoreCannonAmmo : public RestoreAmmoEffect {
public:
    using Base = RestoreAmmoEffect;
    void Apply(Unit& unit) override;
};

class RestoreSelectedWeaponAmmo : public RestoreAmmoEffect {
public:
    using Base = RestoreAmmoEffect;
    void Apply(Unit& unit) override;
};

class RestoreAllWeaponsAmmo : public RestoreAmmoEffect {
public:
    using Base = RestoreAmmoEffect;
    void Apply(Unit& unit) override;
};

/// Fills up the flares.
class RestoreRocketTraps : public EffectBase {
public:
    using Base = EffectBase;
    void Apply(Unit& unit) override;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
