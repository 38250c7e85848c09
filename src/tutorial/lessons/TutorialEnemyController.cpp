/*
 * Sets the enemy's velocity anew in each physics step, along the normalized direction from Setup.
 * While idle, or before Setup, it leaves the body alone.
 */
#include "tutorial/lessons/TutorialEnemyController.h"

#include "engine/physics/RigidBody.h"

namespace Corvane::Falvora::Tutorial {

void TutorialEnemyController::Setup(RigidBody& player, RigidBody& enemy, const Vector3& direction) {
    _player = &player;
    _enemy = &enemy;
    _direction = Normalize(direction);
}

void TutorialEnemyController::OnStep() {
    constexpr float Rushing = 3, Dawdling = 0.33f;  // times the player's speed
    if (_state == State::Idle || !_player || !_enemy) return;
    // With the player at 200 m/s, the enemy rushes at 600, dawdles at 66 and otherwise keeps pace
    // at 200.
    const float share = _state == State::RushForward ? Rushing : _state == State::WaitToBeChased ? Dawdling : 1;
    _enemy->SetVelocity(_direction * (Length(_player->Velocity()) * share));
}

}  // namespace Corvane::Falvora::Tutorial
