#include "core/contexts/LevelLoadingUtils.h"

#include <vector>

#include "core/SceneLoader.h"
#include "core/contexts/ContextNames.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::LevelLoadingUtils {

void ReloadApplication() {
    World& world = World::Current();
    std::vector<SceneObject*> ending;
    for (auto& object : world.scenes->Keeper().Objects()) {
        auto* initiator = object->Get<SceneInitiator>();
        bool isRoot = initiator && initiator->GetContext() == world.rootContext;
        bool isLoader = object->Get<SceneLoader>();  // at once: it may be about to open another scene
        if (isRoot || isLoader) ending.push_back(object.get());
    }
    for (SceneObject* object : ending) object->Destroy();
    world.scenes->Load(ContextNames::RootScene);
}

}  // namespace Corvane::Falvora::LevelLoadingUtils
