#pragma once

#include "core/Namespaces.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Tutorial {

/// The battle all but stands still while the player is to look, read or choose.
inline constexpr float FrozenTimeScale = 0.001f;

/// Real seconds that don't pass while the game is paused, as it is by the question whether to skip the lessons.
Routine UnpausedSeconds(float seconds);

/// Takes the camera off the player's aircraft to show him something, while the battle is frozen.
struct CameraShow {
    Vector3 from{0}, at{0};  // where the camera goes, and what it looks at from there
    float moveSeconds = 1;
    float seconds = 0;  // with the move

    static Routine Play(CameraShow show, Ref<Unit> player);
    /// Gives the camera back and lets the battle go on; also for a show that was stopped.
    static void End(Unit* player);
};

}  // namespace Corvane::Falvora::Tutorial
