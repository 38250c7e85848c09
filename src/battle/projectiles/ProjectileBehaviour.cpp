#include "battle/projectiles/ProjectileBehaviour.h"

#include <array>

#include "battle/projectiles/RocketTrap.h"
#include "battle/weapons/DealHit.h"
#include "battle/weapons/WeaponController.h"
#include "core/scene/GameLayers.h"
#include "data/rooms/RoomManager.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "presentation/dolls/ProjectileDollDataHolder.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Battle {

static Layers::Mask CollisionMask() {
    static const Layers::Mask mask = GameLayers::Solid | Layers::MaskOf({"Water"});
    return mask;
}

void ProjectileBehaviour::Describe(Type<ProjectileBehaviour>& type) {
    type.Inject<&ProjectileBehaviour::InitProjectile>();
}

void ProjectileBehaviour::InitProjectile(RocketTrapsManager& trapsManager, TargetsManager& targetsManager,
                                         RoomManager& roomManager) {
    _trapsManager = &trapsManager;
    _targetsManager = &targetsManager;
    _roomManager = &roomManager;
}

void ProjectileBehaviour::OnCreate() {
    _projectile = Get<Battle::Projectile>();
}

void ProjectileBehaviour::OnStart() {
    _launchTime = Time::Now();
    _trapsManager->RocketTrapCreated.Subscribe(this, &ProjectileBehaviour::OnRocketTrapCreated);
    if (const ProjectileDollDataHolder* model = _projectile->DataHolder(); model && model->Collider())
        model->Collider()->SetEnabled(true);
    const Unit* owner = _projectile->Owner();
    if (const RigidBody* carrier = owner ? owner->Get<RigidBody>() : nullptr) _rigidbody->SetOffFrom(*carrier);
}

// ---- flying ----

void ProjectileBehaviour::OnFrame() {
    UpdateMovement();
    CheckFuel();
    if (!_detonated) CheckBehaviour();
}

void ProjectileBehaviour::UpdateMovement() {
    constexpr float Pull = 0.05f;  // of the difference
    const float pull = 1 - std::pow(1 - Pull, SteeringSteps());
    const Vector3 wanted = Object().Forward() * (Weapon().Speed() * _speedMultiplier);
    _projectile->Velocity = Lerp(_rigidbody->Velocity(), wanted, pull);
    _rigidbody->SetVelocity(_projectile->Velocity);
}

void ProjectileBehaviour::CheckFuel() {
    constexpr float Glide = 3;  // seconds after the engine has burnt out
    _livingTime += Time::Delta();
    if (_livingTime >= Weapon().TimeToLive() + Glide) Detonate(nullptr);
}

void ProjectileBehaviour::OnContact(const Contact& contact) {
    if (!Layers::Contains(CollisionMask(), contact.other.Object().Layer())) return;
    Target* target = contact.other.Object().GetAbove<Target>();
    if (!target || (_projectile->OwnerData() && !IsOwners(*target))) Detonate(target);
}

// ---- going off ----

void ProjectileBehaviour::Detonate(Target* target) {
    if (std::exchange(_detonated, true)) return;
    const float damage = Weapon().RndDamage();
    if (Weapon().DamageRadius() > 0) {
        DamageArea(damage);
    } else if (target && IsEnemy(*target)) {
        SendDamage(*target, damage);
    }
    _projectile->ShowExplosion();
    _projectile->EventsManager().Detonate();
}

/// All of it for each collider in reach, the shooter's included.
void ProjectileBehaviour::DamageArea(float damage) {
    std::array<Collider*, OVERLAP_COLLIDER_LIMIT> reached;
    const int count = Physics::OverlapSphere(Object().Position(), Weapon().DamageRadius(), reached, CollisionMask());
    for (const Collider* collider : std::span(reached).first(std::size_t(count))) {
        Target* target = collider->Object().GetAbove<Target>();
        if (target && (IsEnemy(*target) || IsOwners(*target))) SendDamage(*target, damage);
    }
}

bool ProjectileBehaviour::IsOwners(const Target& target) const {
    return target.Unit() && target.Unit() == _projectile->Owner();
}

bool ProjectileBehaviour::IsEnemy(const Target& target) const {
    const auto& owner = _projectile->OwnerData();
    return owner && target.Unit() && !_roomManager->AreAllies(owner->Status().userId, target.UserId());
}

void ProjectileBehaviour::SendDamage(Target& target, float damage) {
    if (damage == 0 || target.IsDestroyed()) return;
    const Vector3 position = Object().Position();
    if (auto* body = target.Get<RigidBody>(); body && Weapon().Impulse() > 0)
        body->AddExplosionForce(Weapon().Impulse(), position,
                                Weapon().DamageRadius() > 0 ? Weapon().DamageRadius() : 1);
    DealHit(*_projectile->OwnerData(), _projectile->OwnerUnitId(), Weapon(), damage, position, target);
    if (WeaponController* launcher = _projectile->WeaponController()) launcher->WeaponHit();
}

}  // namespace Corvane::Falvora::Battle
