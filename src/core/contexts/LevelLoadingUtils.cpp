#include "core/contexts/LevelLoadingUtils.h"

#include <vector>

#include "core/SceneLoader.h"
#include "core/contexts/MainContextInitiator.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::LevelLoadingUtils {

void ReloadApplication() {
    World& world = World::Current();
    std::vector<SceneObject*> ending;
    for (auto& object : world.scenes->Keeper().Objects()) {
        bool isRoot = object->Get<MainContextInitiator>();
        bool isLoader = object->Get<SceneLoader>();  // at once: it may be about to open another scene
        if (isRoot || isLoader) ending.push_back(object.get());
    }
    for (SceneObject* object : ending) object->Destroy();
    world.scenes->Load(MainContextInitiator::SceneName);
}

}  // namespace Corvane::Falvora::LevelLoadingUtils
