#pragma once

#include <memory>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora {

inline namespace Effects {
class ProjectileTrailDestroyer;
}

inline namespace Battle {

/// The table of contents of a projectile's visual model, on its root.
class ProjectileDollDataHolder : public Component {
public:
    BoxCollider* Collider() const { return _collider.Get(); }
    /// Shown where it detonates.
    const std::shared_ptr<Template>& ExplosionPrefab() const { return _explosionPrefab; }
    /// Outlives the projectile.
    ProjectileTrailDestroyer* SmokeTrail() const { return _smokeTrail.Get(); }
    // On while its engine burns.
    const std::vector<Ref<SceneObject>>& EngineVisuals() const { return _engineVisuals; }
    const std::vector<Ref<ParticleSystem>>& SmokeVisuals() const { return _smokeVisuals; }
    /// A camera that flies along, and the object below which it belongs.
    const std::shared_ptr<Template>& CctvCamera() const { return _cctvCamera; }
    SceneObject* CctvCameraContainer() const { return _cctvCameraContainer.Get(); }

    static void Describe(Type<ProjectileDollDataHolder>& type);

private:
    Ref<BoxCollider> _collider;
    std::shared_ptr<Template> _explosionPrefab;
    Ref<ProjectileTrailDestroyer> _smokeTrail;
    std::vector<Ref<SceneObject>> _engineVisuals;
    std::vector<Ref<ParticleSystem>> _smokeVisuals;
    std::shared_ptr<Template> _cctvCamera;
    Ref<SceneObject> _cctvCameraContainer;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
