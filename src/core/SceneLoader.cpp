#include "core/SceneLoader.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora {
namespace {

constexpr const char* OverlaySceneName = "Loader";
constexpr float UnloadShare = 0.25f;  // of the progress

std::shared_ptr<SceneOperation> UnloadSceneNamed(Scenes& scenes, const std::string& name) {
    for (auto& scene : scenes.All())
        if (scene->Name() == name) return scenes.Unload(*scene);
    return nullptr;  // another load has been quicker
}

}  // namespace

void SceneLoader::LoadMenu() {
    StartRoutine(Load("Scenes/", MENU_SCENE_NAME));
}

void SceneLoader::LoadMap(const std::string& sceneName) {
    StartRoutine(Load("Scenes/Maps/", sceneName));
}

void SceneLoader::LoadTestMap(const std::string& sceneName) {
    StartRoutine(Load("Scenes/Test/", sceneName));
}

Routine SceneLoader::Load(std::string folder, std::string sceneName) {
    Scenes& scenes = *GetWorld().scenes;
    std::string path = folder + sceneName;
    std::string oldSceneName = scenes.Active().Name();
    _loadingProgress = 0;
    co_await Done(scenes.Load(OverlaySceneName, Scenes::Mode::Additive));

    if (!scenes.CanLoad(path)) {
        Log::Error("There is no scene \"" + path + "\"");
        UnloadSceneNamed(scenes, OverlaySceneName);
        co_return;
    }

    if (auto unload = UnloadSceneNamed(scenes, oldSceneName)) {
        while (!unload->IsDone()) {
            _loadingProgress = UnloadShare * unload->Progress();
            co_await NextFrame();
        }
    }
    co_await NextFrame();

    auto load = scenes.LoadLater(path);
    while (!load->IsDone()) {
        _loadingProgress = UnloadShare + (1 - UnloadShare) * load->Progress();
        co_await NextFrame();
    }
    if (scenes.Active().Path() != path) {  // its file is broken, which the log tells
        UnloadSceneNamed(scenes, OverlaySceneName);
        co_return;
    }
    _currentSceneName = sceneName;
    co_await NextFrame();
    _loadingProgress = 1;
}

}  // namespace Corvane::Falvora
