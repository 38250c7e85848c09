#pragma once

#include "engine/ui/Sprite.h"
#include "ui/battle/awareness/sights/CrosshairBase.h"

namespace Corvane::Falvora::UI {

/// Where the gun points, between its ammunition and its heat. It flashes at each hit.
class CannonCrosshair : public CrosshairBase {
public:
    using Base = CrosshairBase;
    static void Describe(Type<CannonCrosshair>& type);

    void OnHit() override;
    void OnStart() override;
    void OnLateFrame() override;

private:
    Vector3 AimPoint(const StatusData& status) const;
    void ShowState(const Model::WeaponStatus& gun);

    Ref<Animator> _animator;
    Ref<CanvasGroup> _canvasGroup;
    SpriteRef _defaultSprite, _readySprite;  // without a target, and with one
    Ref<Image> _crosshair, _overheat, _ammoValue;
    Ref<Text> _overheatText, _ammoText;
    Color _defaultColor;
};

}  // namespace Corvane::Falvora::UI
