#include "core/contexts/LevelLoadingUtils.h"

#include "core/contexts/MainContextInitiator.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::LevelLoadingUtils {

void ReloadApplication() {
    World& world = World::Current();
    for (auto& object : world.scenes->Keeper().Objects()) {
        if (!object->Get<MainContextInitiator>()) continue;
        object->Destroy();
        break;
    }
    world.scenes->Load(MainContextInitiator::SceneName);
}

}  // namespace Corvane::Falvora::LevelLoadingUtils
