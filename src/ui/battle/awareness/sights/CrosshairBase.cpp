#include "ui/battle/awareness/sights/CrosshairBase.h"

#include "engine/scene/Time.h"
#include "engine/ui/Rect.h"

namespace Corvane::Falvora::UI {

void CrosshairBase::Setup(const std::shared_ptr<Model::Weapon>& weapon, Units::Unit& player) {
    Weapon = weapon;
    _player = &player;
    _isPlaced = false;
}

TargetController* CrosshairBase::TargetControl() const {
    return _player ? _player->Parts().TargetController.Get() : nullptr;
}

const WeaponStatus* CrosshairBase::WeaponStatus() const {
    const auto* found = _player ? _player->Data()->Status().WeaponStatus.Find(Weapon) : nullptr;
    return found ? found->get() : nullptr;
}

Vector3 CrosshairBase::Ahead(float metres) const {
    return _player->Object().Position() + _player->Object().Forward() * metres;
}

void CrosshairBase::EaseTo(Rect& rect, Vector2 place) {
    constexpr float SmoothTime = 0.1f;
    const Vector2 from = std::exchange(_isPlaced, true) ? rect.AnchoredPosition() : place;
    rect.SetAnchoredPosition(SmoothDamp(from, place, _crosshairPositionSmoothRef, SmoothTime, Time::Delta()));
}

}  // namespace Corvane::Falvora::UI
