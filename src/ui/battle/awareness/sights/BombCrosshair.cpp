#include "ui/battle/awareness/sights/BombCrosshair.h"

#include "battle/projectiles/BombBehaviour.h"
#include "engine/physics/Physics.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::UI {

void BombCrosshair::Describe(Type<BombCrosshair>& type) {
    using Self = BombCrosshair;
    type.Fields<&Self::mBombGroundCrosshairReference, &Self::mShootrayMask, &Self::mCheckIteration, &Self::_stepSize>();
}

void BombCrosshair::Setup(const std::shared_ptr<Model::Weapon>& weapon, Units::Unit& player) {
    Base::Setup(weapon, player);
    if (_bombGroundCrosshair) return;

    _bombGroundCrosshair = &GetWorld().Instantiate(*mBombGroundCrosshairReference);
    StateCrosshair(false);  // until the next step has found its place
    for (const std::string& name : mShootrayMask) _layers |= Layers::MaskOf({name});
}

void BombCrosshair::StateCrosshair(bool show) {
    if (_bombGroundCrosshair && !_bombGroundCrosshair.IsDestroyed()) _bombGroundCrosshair->SetActive(show);
}

void BombCrosshair::OnDestroy() {
    if (_bombGroundCrosshair) _bombGroundCrosshair->Destroy();
}

void BombCrosshair::OnStep() {
    const std::optional<Vector3> contact = Unit() && Unit()->Doll() ? FindContactPoint(*Unit()) : std::nullopt;
    StateCrosshair(contact.has_value());
    if (contact) _bombGroundCrosshair->SetPosition(*contact);
}

std::optional<Vector3> BombCrosshair::FindContactPoint(const Units::Unit& player) const {
    const Vector3 release = player.Doll()->Position(), velocity = player.Data()->Flight()->Velocity();
    Vector3 from = release;
    for (int i = 1; i < mCheckIteration; i++) {
        const Vector3 to = release + BombBehaviour::GetPosition(velocity, _stepSize * float(i));
        if (const RayHit hit = Physics::Raycast(from, Normalize(to - from), Distance(from, to), _layers))
            return hit.point;
        from = to;
    }
    return std::nullopt;
}

}  // namespace Corvane::Falvora::UI
