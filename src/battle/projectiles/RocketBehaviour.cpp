#include "battle/projectiles/RocketBehaviour.h"

#include "battle/TargetsManager.h"
#include "engine/base/Log.h"
#include "engine/graphics/ParticleSystem.h"
#include "presentation/dolls/ProjectileDollDataHolder.h"
#include "units/targets/TargetController.h"

namespace Corvane::Falvora::Battle {

void RocketBehaviour::OnStart() {
    ProjectileBehaviour::OnStart();
    _fuelDepletionTime = Time::Now() + Weapon().TimeToLive();
    StateEngine(Weapon().LaunchType() == LaunchType::Forward);
}

float RocketBehaviour::CurrentFuel() const {
    return std::max(_fuelDepletionTime - Time::Now(), 0.0f);
}

TargetController* RocketBehaviour::OwnerTargetControl() const {
    const Unit* owner = Projectile().Owner();
    return owner ? owner->Parts().TargetController.Get() : nullptr;
}

// ---- the engine ----

void RocketBehaviour::UpdateMovement() {
    constexpr float EngineLaunchActivateTime = 0.3f;  // seconds for which it drops
    if (_engineActive) return CurrentFuel() > 0 ? ProjectileBehaviour::UpdateMovement() : DepleteFuel();
    Projectile().Velocity = Rigidbody().Velocity();
    if (!_fuelDepleted && Time::Now() - LaunchTime() > EngineLaunchActivateTime) StateEngine(true);
}

void RocketBehaviour::StateEngine(bool active) {
    _engineActive = active;
    const ProjectileDollDataHolder* model = Projectile().DataHolder();
    if (!model) return Log::Error("No doll for weapon " + std::to_string(Weapon().Key()) + " found");
    for (const Ref<SceneObject>& flame : model->EngineVisuals())
        if (flame) flame->SetActive(active);
    for (const Ref<ParticleSystem>& smoke : model->SmokeVisuals())
        if (smoke) active ? smoke->Play() : smoke->Stop();
}

void RocketBehaviour::DepleteFuel() {
    StateEngine(false);
    Projectile().ReleaseSmoke();
    _fuelDepleted = true;
}

// ---- the fuse ----

/// The ground beside its target, or the deck below it, is often struck before the next frame asks the fuse.
void RocketBehaviour::OnContact(const Contact& contact) {
    if (!Detonated()) CheckBehaviour();
    Base::OnContact(contact);
}

void RocketBehaviour::CheckBehaviour() {
    for (const Ref<Target>& enemy : Targets().GetEnemiesToTeam(Projectile().TeamId))
        if (enemy->Unit() && enemy->Alive() && !IsOwners(*enemy) && TripsFuse(*enemy)) return Detonate(nullptr);
}

bool RocketBehaviour::TripsFuse(const Target& target) {
    const float radius = Weapon().HitRadius();
    const Vector3 offset = Object().Position() - target.Position();
    if (LengthSquared(offset) <= radius * radius) return true;

    // In a long frame it covers more than the radius.
    const Vector3 way = (Projectile().Velocity - target.Velocity()) * Time::Delta();
    const float back = Dot(offset, way);
    if (back <= 0 || back >= LengthSquared(way)) return false;
    const Vector3 nearest = offset - way * (back / LengthSquared(way));
    if (LengthSquared(nearest) > radius * radius) return false;
    Rigidbody().SetPosition(target.Position() + nearest);
    return true;
}

}  // namespace Corvane::Falvora::Battle
