#include "battle/projectiles/MissileBehaviour.h"

#include "battle/projectiles/RocketTrap.h"
#include "core/LeadAiming.h"
#include "engine/base/Random.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora::Battle {

void MissileBehaviour::UpdateMovement() {
    // What it has just flown through is behind it, where the seeker would let go of it before the fuse is asked.
    if (!Detonated()) CheckBehaviour();
    if (Detonated()) return;
    if (EngineActive()) Steer();
    RocketBehaviour::UpdateMovement();
    UpdateSeeker();
}

void MissileBehaviour::CheckBehaviour() {
    Target* target = Projectile().Target();
    if (target && target->Alive() && Weapon().HitRadius() > 0 && TripsFuse(*target)) Detonate(target);
}

// ---- steering ----

void MissileBehaviour::Steer() {
    const Target* target = Projectile().Target();
    if (!target || !Projectile().IsTargetInView || !target->Alive()) return;
    const float turn = Weapon().Mobility() * Time::FixedStep * SteeringSteps();
    Rigidbody().SetRotation(RotateTowards(Rigidbody().Rotation(), CalculateTargetRotation(*target), turn));
}

Quaternion MissileBehaviour::CalculateTargetRotation(const Target& target) const {
    const Vector3 position = Object().Position();
    switch (Weapon().GuidanceType()) {
        case GuidanceType::Simple:
            return LookRotation(target.Position() - position);
        case GuidanceType::Predictive:
            return LookRotation(Utility::FirstOrderIntercept(position, ZeroVector, Weapon().Speed(), target.Position(),
                                                             target.Velocity()) -
                                position);
    }
    return NoRotation;
}

// ---- the seeker ----

bool MissileBehaviour::IsInSeekerCone(const Vector3& point) const {
    return AngleDegrees(Object().Forward(), point - Object().Position()) / DegreesPerRadian <= Weapon().LockCone();
}

void MissileBehaviour::UpdateSeeker() {
    Target* candidate = Projectile().Target();
    const TargetController* owner = Weapon().LockRequired() ? OwnerTargetControl() : nullptr;
    if (owner && !owner->HasLockedSecondary(candidate)) {  // of several locks each missile keeps its own
        const auto locked = owner->GetFirstLockedTarget();
        candidate = locked ? locked->Target() : nullptr;
    }
    Projectile().IsTargetInView = candidate && IsInSeekerCone(candidate->Position());
    Projectile().SetTarget(Projectile().IsTargetInView && candidate->Alive() ? candidate : nullptr);
}

void MissileBehaviour::OnRocketTrapCreated(RocketTrap& trap) {
    const bool isFooled = Random::Shared().Value() <= trap.AvoidChance();
    const Target* target = Projectile().Target();
    const bool isMeant = !target || target->Unit() == trap.OwnerUnit();
    if (isFooled && isMeant && IsInSeekerCone(trap.Object().Position())) Projectile().SetTarget(trap.Target());
}

}  // namespace Corvane::Falvora::Battle
