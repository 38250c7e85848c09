#include "presentation/camera/ProjectileCamera.h"

#include "battle/projectiles/Projectile.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/World.h"
#include "presentation/dolls/ProjectileDollDataHolder.h"
#include "units/targets/Target.h"

namespace Corvane::Falvora::Effects {

void ProjectileCamera::OnCreate() {
    _projectile = Get<Projectile>();
    if (const ProjectileDollDataHolder* model = _projectile->DataHolder()) _container = model->CctvCameraContainer();
    _projectile->EventsManager().OnDetonate.Subscribe(this, &ProjectileCamera::OnDetonate);
}

void ProjectileCamera::EnableCamera(bool enableCamera) {
    if (!_container) return;
    const ProjectileDollDataHolder* model = _projectile->DataHolder();
    if (enableCamera && !_currentCamera && model && model->CctvCamera())
        _currentCamera =
            &GetWorld().Instantiate<Camera>(*model->CctvCamera(), {.parent = _container.Get(), .local = Pose()});
    _container->SetActive(enableCamera);
}

bool ProjectileCamera::LookAtTarget() {
    const Target* target = _projectile->Target();
    if (!target || !_projectile->IsTargetInView) return false;
    _container->SetRotation(LookRotation(target->Position() - _container->Position()));
    return true;
}

void ProjectileCamera::OnLateFrame() {
    if (_container && !LookAtTarget()) _container->SetLocalRotation(NoRotation);
}

// ---- the tutorial's ----

void TutorialProjectileCamera::Describe(Type<TutorialProjectileCamera>& type) {
    using Self = TutorialProjectileCamera;
    type.Fields<&Self::_fakeProjectileContainer, &Self::_fakeProjectileCamera, &Self::_speed>();
}

void TutorialProjectileCamera::OnCreate() {
    _projectile = Get<Projectile>();
    _container = _fakeProjectileContainer;
    _currentCamera = _fakeProjectileCamera;
}

void TutorialProjectileCamera::OnLateFrame() {
    LookAtTarget();
    const Target* target = _projectile->Target();
    if (!target || !_keepDistance)
        return _container->SetPosition(_container->Position() + _container->Forward() * (_speed * Time::Delta()));
    const Vector3 fromTarget = Object().Position() - target->Position();
    if (!_distance) _distance = Length(fromTarget);
    _container->SetPosition(target->Position() + Normalize(fromTarget) * *_distance);
}

}  // namespace Corvane::Falvora::Effects
