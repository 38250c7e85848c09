#pragma once

#include "battle/TargetsManager.h"
#include "battle/projectiles/Projectile.h"
#include "battle/projectiles/RocketTrapsManager.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Time.h"

namespace Corvane::Falvora::Battle {

/// Moves a projectile that this client flies, and sets it off: when it strikes something or its time is over. The kinds
/// add engines, seekers and fuses. It sits beside the `Projectile` and its rigid body.
class ProjectileBehaviour : public Component {
public:
    static constexpr int OVERLAP_COLLIDER_LIMIT = 20;  // a blast reaches no more of them

    void InitProjectile(RocketTrapsManager& trapsManager, TargetsManager& targetsManager, RoomManager& roomManager);
    void SetRigidbody(RigidBody& body) { _rigidbody = &body; }
    void SetSpeedMultiplier(float multiplier) { _speedMultiplier = multiplier; }

    /// Acts once. A weapon without a blast hurts only the target that is given.
    void Detonate(Target* target);
    bool Detonated() const { return _detonated; }
    float LivingTime() const { return _livingTime; }  // seconds
    float LaunchTime() const { return _launchTime; }  // by the game's clock

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnContact(const Contact& contact) override;
    static void Describe(Type<ProjectileBehaviour>& type);

protected:
    virtual void OnRocketTrapCreated(RocketTrap&) {}
    // In every frame, in this order.
    virtual void UpdateMovement();
    virtual void CheckFuel();
    virtual void CheckBehaviour() {}

    /// How many steps of steering fall into this frame: sixty a second, however long the frame is.
    static float SteeringSteps() { return Time::Delta() * 60; }
    Battle::Projectile& Projectile() const { return *_projectile; }
    const Model::Weapon& Weapon() const { return *_projectile->Weapon(); }
    RigidBody& Rigidbody() const { return *_rigidbody; }
    TargetsManager& Targets() const { return *_targetsManager; }
    bool IsOwners(const Target& target) const;

private:
    void DamageArea(float damage);
    bool IsEnemy(const Target& target) const;
    void SendDamage(Target& target, float damage);

    Ref<Battle::Projectile> _projectile;
    Ref<RigidBody> _rigidbody;
    float _livingTime = 0, _launchTime = 0;
    RocketTrapsManager* _trapsManager = nullptr;
    TargetsManager* _targetsManager = nullptr;
    RoomManager* _roomManager = nullptr;
    bool _detonated = false;
    float _speedMultiplier = 1;
};

}  // namespace Corvane::Falvora::Battle
