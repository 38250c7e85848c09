#include "presentation/dolls/DollsManager.h"

#include "battle/projectiles/Projectile.h"
#include "engine/scene/World.h"

namespace Corvane::Falvora::Effects {

DollsManager::DollsManager(ICoroutineRunner& coroutineRunner) : _coroutineRunner(coroutineRunner) {
    World::Current().scenes->OnUnloaded.Subscribe(this, &DollsManager::OnSceneUnloaded);
    World::Current().scenes->OnLoaded.Subscribe(this, &DollsManager::OnSceneLoaded);
}

// ---- where the models are ----

void DollsManager::LoadDoll(int currency, DollCallback callback) {
    Enqueue({Kind::Currency, currency, currency == 0 ? "Dolls/Currency/Soft" : "Dolls/Currency/Hard", callback});
}
void DollsManager::LoadDoll(const Aircraft& aircraft, DollCallback callback) {
    Enqueue({Kind::Plane, aircraft.Key(), aircraft.PrefabPath, callback});
}
void DollsManager::LoadDoll(const AirDefence& airDefence, DollCallback callback) {
    Enqueue({Kind::Structure, airDefence.Key(), airDefence.PrefabPath, callback});
}
void DollsManager::LoadDoll(const Structure& structure, DollCallback callback) {
    Enqueue({Kind::Structure, structure.Key(), structure.PrefabPath, callback});
}
void DollsManager::LoadDoll(const Weapon& weapon, DollCallback callback) {
    Enqueue({Kind::Weapon, weapon.Key(), weapon.PrefabPath, callback});
}
void DollsManager::LoadDoll(const Mothership& mothership, MothershipModel model, DollCallback callback) {
    Enqueue({Kind::Mothership, mothership.Key(), "Dolls/Carriers/" + EnumToText(model), callback});
}
void DollsManager::LoadDoll(const Projectile& projectile, DollCallback callback) {
    const Weapon& weapon = *projectile.Weapon();
    Enqueue({Kind::Projectile, weapon.Key(), "Dolls/Projectile/" + weapon.ResourcesName() + "_Projectile", callback});
}
void DollsManager::LoadDoll(const Chest& chest, DollCallback callback) {
    Enqueue({Kind::Chest, chest.Key(), "Dolls/Chests/" + chest.ResourcesName(), callback});
}

// ---- one after the other ----

void DollsManager::Enqueue(DollRequest request) {
    _requestsQueue.push_back(std::move(request));
    LoadNextDoll();
}

void DollsManager::LoadNextDoll() {
    if (_currentCoroutine.IsRunning() || _requestsQueue.empty()) return;
    const DollRequest& next = _requestsQueue.front();
    _currentCoroutine = _coroutineRunner.StartLocalCoroutine(Load(next.Kind, next.Key, next.Path));
}

Routine DollsManager::Load(Kind kind, int key, std::string path) {
    auto& loaded = _loaded[std::size_t(kind)];
    if (loaded.Contains(key)) {
        co_await NextFrame();
    } else {
        auto request = World::Current().GetAssets().LoadLater<Template>(path);
        co_await Done(request);
        loaded[key] = request.Get();
    }
    OnDollLoaded(loaded[key]);
}

void DollsManager::OnDollLoaded(const Doll& doll) {
    _currentCoroutine = {};
    const DollRequest served = std::move(_requestsQueue.front());
    _requestsQueue.pop_front();
    LoadNextDoll();
    served.Callback.Guarded(doll);
}

void DollsManager::OnSceneUnloaded(const std::string&) {
    _requestsQueue.clear();
    _currentCoroutine.Stop();
}

}  // namespace Corvane::Falvora::Effects
