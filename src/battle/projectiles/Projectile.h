#pragma once

#include <memory>

#include "data/items/Weapon.h"
#include "engine/scene/Template.h"

namespace Corvane::Falvora {

inline namespace Units {
class Target;
class Unit;
class UnitData;
}  // namespace Units

inline namespace Effects {
class ExplosionsPool;
}

inline namespace Battle {

class BombBehaviour;
class MissileBehaviour;
class Projectile;
class ProjectileAggregator;
class ProjectileBehaviour;
class ProjectileDollDataHolder;
class RocketBehaviour;
class WeaponController;

/// What becomes of a detonation: offline the projectile ends at once, online when the server says so.
class IProjectileEventsManager {
public:
    virtual ~IProjectileEventsManager() = default;
    virtual void Detonate() = 0;
    Event<Projectile&> OnDetonate;
};

/// A missile, rocket or bomb on its way: whose it is, what it is after and what it looks like. What moves it is
/// another component on its object.
class Projectile : public Component {
public:
    using InitIsNotInjection = Projectile;

    /// Of every projectile in the current world: at the end of its `Init`, and when it is destroyed.
    static Event<Projectile&>& OnProjectileCreated();
    static Event<Projectile&>& OnProjectileRemoved();

    void InitDependency(ProjectileAggregator& aggregator, ExplosionsPool& explosions);

    // Coming to life, in this order; see UnitsManager.
    void SetWeapon(std::shared_ptr<Model::Weapon> weapon) { _weapon = std::move(weapon); }
    void SetEventsManager(std::unique_ptr<IProjectileEventsManager> manager);
    /// For a manager that is a component of this projectile.
    void SetEventsManager(IProjectileEventsManager& manager) { _eventsManager = &manager; }
    void SetDoll(const Template& model);
    void Init();
    bool Initialized() const { return _initialized; }
    /// Who has fired it at what. Projectiles of other clients have no launcher.
    void Setup(Battle::WeaponController* controller, Units::Target* target, Unit& owner);

    const std::shared_ptr<Model::Weapon>& Weapon() const { return _weapon; }
    IProjectileEventsManager& EventsManager() const { return *_eventsManager; }
    SceneObject* Doll() const { return _doll.Get(); }
    /// None until it has its model.
    ProjectileDollDataHolder* DataHolder() const { return _dataHolder.Get(); }
    Battle::WeaponController* WeaponController() const { return _weaponController.Get(); }
    /// None once the shooter is gone; his data and his id stay, for the missile may still kill.
    Unit* Owner() const { return _owner.Get(); }
    const std::shared_ptr<UnitData>& OwnerData() const { return _ownerData; }
    int OwnerUnitId() const { return _ownerUnitId; }
    int TeamId = 0;  // the owner's when it was fired

    /// None if it flies on unguided. The target's unit knows of it.
    Units::Target* Target() const { return _target.Get(); }
    void SetTarget(Units::Target* target);
    bool IsTargetInView = false;  // the seeker has it

    // What moves it, if it is of that kind and flown on this device. A missile is a rocket, too.
    Battle::MissileBehaviour* MissileBehaviour() const;
    Battle::RocketBehaviour* RocketBehaviour() const;
    Battle::BombBehaviour* BombBehaviour() const;
    bool Detonated() const;

    float RndDamage() const { return _weapon->RndDamage(); }
    float DamageRadius() const { return _weapon->DamageRadius(); }
    float Impulse() const { return _weapon->Impulse(); }

    /// Its smoke stays behind in the air, and no more follows.
    void ReleaseSmoke();
    /// All that is seen and heard of its detonation, once. Projectiles of other clients need no more than this.
    void ShowExplosion();

    Vector3 Velocity{0};
    bool isFake = false;  // the tutorial has made it

    Event<> OnInited;
    Event<Projectile&, Units::Target*, Units::Target*> OnTargetChanged;  // old, new

    void OnCreate() override;
    void OnDestroy() override;
    static void Describe(Type<Projectile>& type);

private:
    bool _initialized = false;
    std::unique_ptr<IProjectileEventsManager> _ownEventsManager;
    Ref<IProjectileEventsManager> _eventsManager;
    Ref<SceneObject> _doll;
    Ref<ProjectileDollDataHolder> _dataHolder;
    Ref<ProjectileBehaviour> _projectileBehaviour;
    Ref<Battle::WeaponController> _weaponController;
    std::shared_ptr<Model::Weapon> _weapon;
    Ref<Unit> _owner;
    std::shared_ptr<UnitData> _ownerData;
    int _ownerUnitId = 0;
    Ref<Units::Target> _target;
    ProjectileAggregator* _projectileAggregator = nullptr;
    ExplosionsPool* _explosions = nullptr;
    bool _hasExploded = false;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
