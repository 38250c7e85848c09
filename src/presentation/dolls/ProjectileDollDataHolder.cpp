#include "presentation/dolls/ProjectileDollDataHolder.h"

#include "engine/graphics/ParticleSystem.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Template.h"
#include "presentation/effects/ProjectileTrailDestroyer.h"

namespace Corvane::Falvora::Battle {

void ProjectileDollDataHolder::Describe(Type<ProjectileDollDataHolder>& type) {
    using Self = ProjectileDollDataHolder;
    type.Fields<&Self::_collider, &Self::_explosionPrefab, &Self::_smokeTrail, &Self::_engineVisuals,
                &Self::_smokeVisuals, &Self::_cctvCamera, &Self::_cctvCameraContainer>();
}

}  // namespace Corvane::Falvora::Battle
