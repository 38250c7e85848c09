#pragma once

#include <vector>

#include "battle/BattleUnitsHolder.h"

namespace Corvane::Falvora {

inline namespace Battle {
class AreaOfEffect;
}

inline namespace Effects {

/// Shows the area on its object in its size, and in the colour that tells whether it serves the player. One that
/// doesn't loses its marker on the display.
class RestoreAreaVisualEffect : public Component {
public:
    void Init(BattleUnitsHolder& unitsHolder) { _unitsHolder = &unitsHolder; }

    void OnFrame() override;
    void OnValidate() override;
    static void Describe(Type<RestoreAreaVisualEffect>& type);

private:
    Color _allyColor, _enemyColor;
    Ref<AreaOfEffect> _area;
    Ref<SceneObject> _marker;  // carries the marker and nothing else
    std::vector<Ref<ParticleSystem>> _particles;
    BattleUnitsHolder* _unitsHolder = nullptr;
};

}  // namespace Effects
}  // namespace Corvane::Falvora
