#pragma once

#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora {
inline namespace Effects {
class ProjectileCamera;
}  // namespace Effects
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Shows what the player's latest missile sees, if it has a camera.
class CCTVCameraPanel : public PlayerPanel {
public:
    using Base = PlayerPanel;
    static constexpr float LOST_TARGET_DURATION = 4;  // seconds without its target, after which the view closes

    static void Describe(Type<CCTVCameraPanel>& type);

    void ShowProjectile(Projectile& projectile);

    void OnStart() override;
    void OnEnable() override { SwitchCamera(true); }
    void OnDisable() override { SwitchCamera(false); }

protected:
    void Follow(Unit& player) override;

private:
    void OnProjectileCreated(Projectile& projectile);
    void SwitchCamera(bool isOn);

    Ref<Rect> _content;
    Ref<Text> _targetLostText;
    Ref<RawImage> _rawImage;

    Ref<Projectile> _currentProjectile;
    Ref<ProjectileCamera> _currentProjectileCamera;
    std::optional<float> _lostTargetStamp;  // since when it hasn't seen its target
};

}  // namespace Corvane::Falvora::UI
