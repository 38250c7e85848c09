#pragma once

#include <memory>

#include "data/items/Weapon.h"
#include "engine/scene/Template.h"

namespace Corvane::Falvora {

inline namespace Units {
class Target;
class Unit;
}  // namespace Units

inline namespace Battle {

class Projectile;
class ProjectileAggregator;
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

    void InitDependency(ProjectileAggregator& aggregator) { _projectileAggregator = &aggregator; }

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
    Battle::WeaponController* WeaponController() const { return _weaponController.Get(); }
    Unit* Owner() const { return _owner.Get(); }
    int TeamId = 0;  ///< the owner's when it was fired

    /// None if it flies on unguided. The target's unit knows of it.
    Units::Target* Target() const { return _target.Get(); }
    void SetTarget(Units::Target* target);
    bool IsTargetInView = false;  ///< the seeker has it

    Vector3 Velocity{0};
    bool isFake = false;  ///< the tutorial has made it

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
    Ref<Battle::WeaponController> _weaponController;
    std::shared_ptr<Model::Weapon> _weapon;
    Ref<Unit> _owner;
    Ref<Units::Target> _target;
    ProjectileAggregator* _projectileAggregator = nullptr;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
