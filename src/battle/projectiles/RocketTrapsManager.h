#pragma once

#include <memory>

#include "battle/BattleViewSettings.h"
#include "engine/scene/Event.h"

namespace Corvane::Falvora {

inline namespace Units {
class Unit;
}

inline namespace Battle {

class RocketTrap;

/// Makes the decoy flares of a battle, and tells the missiles of each.
class RocketTrapsManager {
public:
    explicit RocketTrapsManager(BattleViewSettings& viewSettings) : _trapTemplate(viewSettings.RocketTrapTemplate) {}

    /// It is thrown upwards from an aircraft that has this pose and velocity.
    void CreateRocketTrap(Unit& unit, const Vector3& position, const Quaternion& rotation, const Vector3& velocity);

    Event<RocketTrap&> RocketTrapCreated;

private:
    std::shared_ptr<Template> _trapTemplate;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
