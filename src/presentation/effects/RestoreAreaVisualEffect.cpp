#include "presentation/effects/RestoreAreaVisualEffect.h"

#include "battle/areas/AreaOfEffect.h"
#include "engine/graphics/ParticleSystem.h"

namespace Corvane::Falvora::Effects {

void RestoreAreaVisualEffect::Describe(Type<RestoreAreaVisualEffect>& type) {
    using Self = RestoreAreaVisualEffect;
    type.Fields<&Self::_allyColor, &Self::_enemyColor, &Self::_area, &Self::_marker, &Self::_particles>();
}

void RestoreAreaVisualEffect::OnValidate() {
    if (!_area) _area = Get<AreaOfEffect>();
}

/// Once, as soon as there is a player.
void RestoreAreaVisualEffect::OnFrame() {
    constexpr float SizeByRadius = 1.5f;
    const Unit* player = _unitsHolder->Player();
    if (!player) return;

    const bool isFriendly = _area->TeamId() < 0 || _area->TeamId() == player->TeamId();
    for (const Ref<ParticleSystem>& particles : _particles) {
        particles->startColor = isFriendly ? _allyColor : _enemyColor;
        particles->sizeByAxis.x = particles->sizeByAxis.z = SizeByRadius * _area->Radius() / particles->StartSize();
        particles->Clear(false);
    }
    if (!isFriendly && _marker) _marker->Destroy();
    SetEnabled(false);
}

}  // namespace Corvane::Falvora::Effects
