#pragma once

#include "tutorial/lessons/Lesson.h"

namespace Corvane::Falvora::Tutorial {

/// Teaches the flares, with a harmless missile that comes from behind. The missiles' button stays hidden afterwards,
/// for a later lesson to bring it.
class MissileIncomingStep : public Lesson {
public:
    MissileIncomingStep(ICoroutineRunner& coroutineRunner, UiStateManager& stateManager, BattleUnitsHolder& unitsHolder)
        : Lesson(coroutineRunner, stateManager, unitsHolder) {}

private:
    Routine Teach() override;
    Projectile& CreateFakeProjectile();
};

}  // namespace Corvane::Falvora::Tutorial
