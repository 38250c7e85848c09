#include "battle/projectiles/Projectile.h"

#include "battle/projectiles/ProjectileAggregator.h"
#include "battle/weapons/WeaponController.h"
#include "core/scene/GameLayers.h"
#include "core/scene/SceneUtility.h"
#include "engine/scene/World.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Battle {

static BattleData* BattleDataOf(const Units::Target* target) {
    return target && target->Unit() ? &target->Unit()->Data()->Battle() : nullptr;
}

void Projectile::Describe(Type<Projectile>& type) {
    type.Inject<&Projectile::InitDependency>();
}

void Projectile::OnCreate() {
    Utility::SetLayerRecursively(&Object(), GameLayers::Projectile);
}

void Projectile::SetEventsManager(std::unique_ptr<IProjectileEventsManager> manager) {
    _eventsManager = manager.get();
    _ownEventsManager = std::move(manager);
}

void Projectile::SetDoll(const Template& model) {
    _doll = &GetWorld().Instantiate(model, {.parent = &Object(), .local = Pose()});
}

void Projectile::Init() {
    _initialized = true;
    OnInited();
    _projectileAggregator->RegiseterProjectile(*this);
}

void Projectile::Setup(Battle::WeaponController* controller, Units::Target* target, Unit& owner) {
    _weaponController = controller;
    SetTarget(target);
    _owner = &owner;
    TeamId = owner.TeamId();
}

void Projectile::SetTarget(Units::Target* target) {
    Units::Target* previous = _target.Get();
    _target = target;
    if (!target) IsTargetInView = false;
    if (previous == target) return;
    if (BattleData* chased = BattleDataOf(previous)) chased->UnregisterMissile(*this);
    if (BattleData* chased = BattleDataOf(target)) chased->RegisterMissile(*this);
    OnTargetChanged(*this, previous, target);
}

void Projectile::OnDestroy() {
    _projectileAggregator->UnregisterProjectile(*this);
    IsTargetInView = false;
    if (BattleData* chased = BattleDataOf(_target.Get())) chased->UnregisterMissile(*this);
}

}  // namespace Corvane::Falvora::Battle
