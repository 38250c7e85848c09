#pragma once

#include <optional>

#include "core/Namespaces.h"

namespace Corvane::Falvora {

inline namespace Battle {
class Projectile;
}

inline namespace Effects {

/// The camera in a missile's nose, which looks at the missile's target. It draws into the texture that its template
/// names, and only while somebody has switched it on. Sits beside the `Projectile`.
class ProjectileCamera : public Component {
public:
    void EnableCamera(bool enableCamera);
    /// None before it was first switched on.
    Camera* CurrentCamera() const { return _currentCamera.Get(); }

    void OnCreate() override;
    void OnLateFrame() override;

protected:
    /// False if the seeker has nothing.
    bool LookAtTarget();

    Ref<Projectile> _projectile;
    Ref<SceneObject> _container;
    Ref<Camera> _currentCamera;

private:
    void OnDetonate(Projectile&) { EnableCamera(false); }
};

/// That of the tutorial's scripted missile: it flies by itself, and can stay at a distance from the target.
class TutorialProjectileCamera : public ProjectileCamera {
public:
    using Base = ProjectileCamera;

    /// From now on it comes no nearer.
    void KeepDistance() { _keepDistance = true; }

    void OnCreate() override;
    void OnLateFrame() override;
    static void Describe(Type<TutorialProjectileCamera>& type);

private:
    Ref<SceneObject> _fakeProjectileContainer;
    Ref<Camera> _fakeProjectileCamera;
    float _speed = 0;  // m/s
    bool _keepDistance = false;
    std::optional<float> _distance;
};

}  // namespace Effects
}  // namespace Corvane::Falvora
