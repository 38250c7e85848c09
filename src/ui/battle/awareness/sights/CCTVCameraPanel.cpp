#include "ui/battle/awareness/sights/CCTVCameraPanel.h"

#include "battle/projectiles/Projectile.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "presentation/camera/ProjectileCamera.h"

namespace Corvane::Falvora::UI {

void CCTVCameraPanel::Describe(Type<CCTVCameraPanel>& type) {
    using Self = CCTVCameraPanel;
    type.Fields<&Self::_content, &Self::_targetLostText, &Self::_rawImage>();
}

void CCTVCameraPanel::OnStart() {
    Projectile::OnProjectileCreated().Subscribe(this, &CCTVCameraPanel::OnProjectileCreated);
}

void CCTVCameraPanel::OnProjectileCreated(Projectile& projectile) {
    if (Player() && projectile.Owner() == Player()) ShowProjectile(projectile);
}

void CCTVCameraPanel::ShowProjectile(Projectile& projectile) {
    auto* camera = projectile.Get<ProjectileCamera>();
    if (!camera) return;

    SwitchCamera(false);
    _currentProjectile = &projectile;
    _currentProjectileCamera = camera;
    _lostTargetStamp.reset();
    SwitchCamera(IsActiveAndEnabled());
}

/// While nobody looks it would draw in vain.
void CCTVCameraPanel::SwitchCamera(bool isOn) {
    if (!_currentProjectile) return;
    _currentProjectileCamera->EnableCamera(isOn);
    if (const Camera* camera = _currentProjectileCamera->CurrentCamera()) _rawImage->SetTexture(camera->target);
}

void CCTVCameraPanel::Follow(Unit&) {
    _content->Object().SetActive(bool(_currentProjectile));
    if (!_currentProjectile) return;

    const bool isLost = !_currentProjectile->Target() || !_currentProjectile->IsTargetInView;
    _targetLostText->Object().SetActive(isLost);
    if (!isLost) return _lostTargetStamp.reset();

    if (!_lostTargetStamp) _lostTargetStamp = Time::Now();
    if (Time::Now() - *_lostTargetStamp < LOST_TARGET_DURATION) return;
    SwitchCamera(false);
    _currentProjectile = nullptr;
}

}  // namespace Corvane::Falvora::UI
