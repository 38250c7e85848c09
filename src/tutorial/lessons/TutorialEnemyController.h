#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Tutorial {

/// Moves the enemy of the chase along a straight line, at a speed that is measured by the player's.
class TutorialEnemyController : public Component {
public:
    enum class State { Idle, RushForward, WaitForMissile, WaitToBeChased, WaitToBeKilled };

    void Setup(RigidBody& player, RigidBody& enemy, const Vector3& direction);
    void UpdateState(State state) { _state = state; }

    void OnStep() override;

private:
    State _state = State::Idle;
    Ref<RigidBody> _player, _enemy;
    Vector3 _direction{0};
};

}  // namespace Corvane::Falvora::Tutorial
