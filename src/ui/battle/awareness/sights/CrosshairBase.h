#pragma once

#include "units/Unit.h"

namespace Corvane::Falvora {
inline namespace Effects {
class PlayerCamera;
}  // namespace Effects
}  // namespace Corvane::Falvora

namespace Corvane::Falvora::UI {

/// Base of the sights. Each shows one weapon of the player's aircraft, late in the frame.
class CrosshairBase : public Component {
public:
    void Init(PlayerCamera& camera) { _camera = &camera; }

    virtual void Setup(const std::shared_ptr<Model::Weapon>& weapon, Units::Unit& player);
    virtual void Clear() {}
    virtual void OnShoot() {}
    virtual void OnHit() {}

    // Each may be none.
    Units::Unit* Unit() const { return _player.Get(); }
    TargetController* TargetControl() const;
    const Model::WeaponStatus* WeaponStatus() const;

    std::shared_ptr<Model::Weapon> Weapon;

protected:
    /// So far ahead of the player's nose.
    Vector3 Ahead(float metres) const;
    /// Lets a rectangle follow a place softly, from where that is when the sight comes up.
    void EaseTo(Rect& rect, Vector2 place);

    PlayerCamera* _camera = nullptr;

private:
    Ref<Units::Unit> _player;
    bool _isPlaced = false;
    Vector2 _crosshairPositionSmoothRef{0};
};

}  // namespace Corvane::Falvora::UI
