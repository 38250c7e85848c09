#include "battle/projectiles/RocketTrapsManager.h"

#include "battle/projectiles/RocketTrap.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Battle {

void RocketTrapsManager::CreateRocketTrap(Unit& unit, const Vector3& position, const Quaternion& rotation,
                                          const Vector3& velocity) {
    constexpr float ThrowSpeed = 60;  // m/s
    if (!_trapTemplate) throw InvalidOperationError("The battle's view settings name no RocketTrapTemplate");
    auto& flare = World::Current().Instantiate<RocketTrap>(*_trapTemplate, {.world = Pose{position, rotation}});
    flare.Setup(unit, velocity + rotation * Axis::Up * ThrowSpeed);
    RocketTrapCreated(flare);
}

}  // namespace Corvane::Falvora::Battle
