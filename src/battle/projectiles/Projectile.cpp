#include "battle/projectiles/Projectile.h"

#include "battle/projectiles/BombBehaviour.h"
#include "battle/projectiles/MissileBehaviour.h"
#include "battle/projectiles/ProjectileAggregator.h"
#include "battle/weapons/WeaponController.h"
#include "core/scene/GameLayers.h"
#include "core/scene/SceneUtility.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"
#include "presentation/destruction/ExplosionsPool.h"
#include "presentation/dolls/ProjectileDollDataHolder.h"
#include "presentation/effects/ProjectileTrailDestroyer.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Battle {

static BattleData* BattleDataOf(const Units::Target* target) {
    return target && target->Unit() ? &target->Unit()->Data()->Battle() : nullptr;
}

namespace {
struct ProjectileEvents {
    Event<Projectile&> created, removed;
};
}  // namespace

Event<Projectile&>& Projectile::OnProjectileCreated() {
    return World::Own<ProjectileEvents>().created;
}

Event<Projectile&>& Projectile::OnProjectileRemoved() {
    return World::Own<ProjectileEvents>().removed;
}

// ---- coming to life ----

void Projectile::InitDependency(ProjectileAggregator& aggregator, ExplosionsPool& explosions) {
    _projectileAggregator = &aggregator;
    _explosions = &explosions;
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
    Utility::SetLayerRecursively(_doll.Get(), GameLayers::Projectile);
    _dataHolder = _doll->Get<ProjectileDollDataHolder>();
    // Without a body of its own it would be a part of the aircraft, or a rock in the sky.
    if (_dataHolder && _dataHolder->Collider()) _dataHolder->Collider()->SetEnabled(false);
}

void Projectile::Init() {
    _projectileBehaviour = Get<ProjectileBehaviour>();
    _initialized = true;
    OnInited();
    _projectileAggregator->RegiseterProjectile(*this);
    OnProjectileCreated()(*this);
}

void Projectile::Setup(Battle::WeaponController* controller, Units::Target* target, Unit& owner) {
    _weaponController = controller;
    _owner = &owner;
    _ownerData = owner.Data();
    _ownerUnitId = owner.Id();
    TeamId = owner.TeamId();
    SetTarget(target);
}

// ---- on its way ----

MissileBehaviour* Projectile::MissileBehaviour() const {
    return dynamic_cast<Battle::MissileBehaviour*>(_projectileBehaviour.Get());
}

RocketBehaviour* Projectile::RocketBehaviour() const {
    return dynamic_cast<Battle::RocketBehaviour*>(_projectileBehaviour.Get());
}

BombBehaviour* Projectile::BombBehaviour() const {
    return dynamic_cast<Battle::BombBehaviour*>(_projectileBehaviour.Get());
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

// ---- its end ----

bool Projectile::Detonated() const {
    return _projectileBehaviour && _projectileBehaviour->Detonated();
}

void Projectile::ReleaseSmoke() {
    if (_dataHolder && _dataHolder->SmokeTrail()) _dataHolder->SmokeTrail()->StartDestroy();
}

void Projectile::ShowExplosion() {
    if (!_dataHolder || std::exchange(_hasExploded, true)) return;
    ReleaseSmoke();
    _explosions->SpawnIfSeen(_dataHolder->ExplosionPrefab(), Object());
    _doll->SetActive(false);  // online it is there until the server has answered
}

void Projectile::OnDestroy() {
    _projectileAggregator->UnregisterProjectile(*this);
    OnProjectileRemoved()(*this);
    IsTargetInView = false;
    if (BattleData* chased = BattleDataOf(_target.Get())) chased->UnregisterMissile(*this);
}

}  // namespace Corvane::Falvora::Battle
