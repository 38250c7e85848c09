#include "presentation/destruction/ChunkController.h"

#include "core/scene/SceneUtility.h"
#include "engine/scene/Template.h"
#include "presentation/destruction/DestructionPoint.h"

namespace Corvane::Falvora::Effects {

void ChunkController::Describe(Type<ChunkController>& type) {
    type.Fields<&ChunkController::Explosion>();
}

void ChunkController::OnStart() {
    StartRoutine(Live());
}

Routine ChunkController::Live() {
    constexpr float SmokeFades = 2;  // seconds; it would vanish with the piece
    co_await Seconds(LIFETIME - SmokeFades);
    if (auto* fire = Get<DestructionPoint>()) fire->SetActive(false);
    co_await Seconds(SmokeFades);
    Utility::InterceptDestroy(&Object());
}

void ChunkController::OnContact(const Contact&) {
    _explosions->SpawnIfSeen(Explosion, Object());
}

}  // namespace Corvane::Falvora::Effects
