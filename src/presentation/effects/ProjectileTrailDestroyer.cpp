#include "presentation/effects/ProjectileTrailDestroyer.h"

#include "engine/graphics/ParticleSystem.h"

namespace Corvane::Falvora::Effects {

void ProjectileTrailDestroyer::Describe(Type<ProjectileTrailDestroyer>& type) {
    type.Fields<&ProjectileTrailDestroyer::mTrail, &ProjectileTrailDestroyer::mTimeToLiveMax>();
}

void ProjectileTrailDestroyer::StartDestroy() {
    if (mStart) return;
    mStart = true;
    if (mTrail) {
        mTimeToLiveMax = mTrail->StartLifetime();
        mTrail->SetEmission(false);
    }
    Object().SetParent(nullptr);
}

void ProjectileTrailDestroyer::OnFrame() {
    if (!mStart) return;
    mTimeToLive += Time::Delta();
    if (mTimeToLive > mTimeToLiveMax) Object().Destroy();
}

}  // namespace Corvane::Falvora::Effects
