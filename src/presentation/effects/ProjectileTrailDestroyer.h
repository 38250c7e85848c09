#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Effects {

/// Lets the smoke of a missile hang in the air when the missile is gone. Sits on the object with the smoke.
class ProjectileTrailDestroyer : public Component {
public:
    static void Describe(Type<ProjectileTrailDestroyer>& type);

    /// No new smoke; the object stays where it is, and goes when the last of it has faded.
    void StartDestroy();

    void OnFrame() override;

private:
    Ref<ParticleSystem> mTrail;
    float mTimeToLiveMax = 5;  // seconds; that of the smoke, if there is any
    float mTimeToLive = 0;     // since then
    bool mStart = false;
};

}  // namespace Corvane::Falvora::Effects
