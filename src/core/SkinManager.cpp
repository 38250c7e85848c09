#include "core/SkinManager.h"

#include "engine/scene/World.h"

namespace Corvane::Falvora {

SkinManager::SkinManager(ICoroutineRunner& routines) : _routines(routines) {
    World::Current().scenes->OnUnloaded.Subscribe(this, &SkinManager::OnSceneUnloaded);
    World::Current().scenes->OnLoaded.Subscribe(this, &SkinManager::OnSceneLoaded);
}

void SkinManager::LoadSkin(const std::string& skinId, SkinCallback callback) {
    _requestsQueue.push_back({skinId, std::move(callback)});
    LoadNextSkin();
}

void SkinManager::LoadNextSkin() {
    if (_loading.IsRunning() || _requestsQueue.empty()) return;
    _loading = _routines.StartLocalCoroutine(Load(_requestsQueue.front().Skin));
}

Routine SkinManager::Load(std::string skinId) {
    if (_skinMaterials.contains(skinId)) {
        co_await NextFrame();
    } else {
        auto request = World::Current().GetAssets().LoadLater<Material>("Skins/" + skinId);
        co_await Done(request);
        _skinMaterials[skinId] = request.Get();
    }
    OnSkinLoaded(_skinMaterials[skinId]);
}

void SkinManager::OnSkinLoaded(const Skin& material) {
    _loading = {};
    PlaneSkinRequest request = std::move(_requestsQueue.front());
    _requestsQueue.pop_front();
    LoadNextSkin();
    request.Callback.Guarded(material);
}

void SkinManager::OnSceneUnloaded(const std::string&) {
    _requestsQueue.clear();
    _loading.Stop();
}

}  // namespace Corvane::Falvora
