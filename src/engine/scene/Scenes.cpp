#include "engine/scene/Scenes.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>

#include "engine/base/Log.h"
#include "engine/scene/TemplateBuilder.h"
#include "engine/scene/World.h"

namespace Kite {

static std::string SceneNameOf(std::string_view path) {
    std::size_t slash = path.rfind('/');
    return std::string(slash == std::string_view::npos ? path : path.substr(slash + 1));
}

SceneObject* Scene::Find(std::string_view name) const {
    for (auto& object : _objects)
        if (SceneObject* found = object->FindBelow(name)) return found;
    return nullptr;
}

void Scenes::CloseForGood() {
    _isClosing = true;
    for (auto& scene : _scenes) Leave(*scene);
    for (int i = 0; i < 2; ++i) {  // once more for what the last callbacks made
        while (!_keeper->_objects.empty()) _keeper->_objects.back()->Destroy();
        _world.CallLast();
    }
    _world.ReleaseDead();
}

Scene& Scenes::AddEmpty(std::string name, std::string path) {
    _scenes.push_back(std::make_unique<Scene>());
    _scenes.back()->_name = std::move(name);
    _scenes.back()->_path = std::move(path);
    return *_scenes.back();
}

Scene& Scenes::Active() {
    if (_isClosing) return *_keeper;
    if (!_active) _active = &AddEmpty("Empty", "");  // what is made before the first load needs a place
    return *_active;
}

bool Scenes::CanLoad(std::string_view path) const {
    return _world._assets && _world._assets->Has(path);
}

std::shared_ptr<SceneOperation> Scenes::Load(std::string_view path, Mode mode) {
    auto operation = std::make_shared<SceneOperation>();
    operation->_kind = mode == Mode::Single ? SceneOperation::Kind::LoadSingle : SceneOperation::Kind::LoadAdditive;
    operation->_path = path;
    operation->_isReady = true;
    _operations.push_back(operation);
    return operation;
}

std::shared_ptr<SceneOperation> Scenes::LoadLater(std::string_view path) {
    auto operation = Load(path, Mode::Single);
    operation->_isReady = false;
    operation->_toPrepare.emplace_back(path);
    return operation;
}

std::shared_ptr<SceneOperation> Scenes::Unload(Scene& scene) {
    auto operation = std::make_shared<SceneOperation>();
    operation->_kind = SceneOperation::Kind::Unload;
    operation->_path = scene._path;
    operation->_isReady = true;
    operation->_scene = &scene;
    _operations.push_back(operation);
    return operation;
}

/// Reads files of the loads under way, but not for long, so that the picture keeps moving.
void Scenes::PrepareSome() {
    using Clock = std::chrono::steady_clock;
    auto end = Clock::now() + std::chrono::milliseconds(4);
    for (auto& operation : _operations) {
        if (operation->_isReady) continue;
        auto& files = operation->_toPrepare;
        operation->_isReady = operation->_prepared == files.size();
        while (operation->_prepared < files.size()) {
            std::string path = files[operation->_prepared++];
            if (auto document = _world._assets ? _world._assets->Load<AuthoredFile>(path) : nullptr) {
                for (const std::string& used : document->Uses())
                    if (std::find(files.begin(), files.end(), used) == files.end()) files.push_back(used);
            }
            float share = float(operation->_prepared) / float(files.size());
            operation->_progress = std::max(operation->_progress, 0.9f * share);
            if (Clock::now() > end) break;
        }
    }
}

bool Scenes::CarryOut() {
    // A scene that comes as the only one overtakes all that was asked for before it, also what is still under way.
    auto newest = std::find_if(_operations.rbegin(), _operations.rend(), [this](const auto& operation) {
        return operation->_isReady && operation->_kind == SceneOperation::Kind::LoadSingle && CanLoad(operation->_path);
    });
    if (newest != _operations.rend()) {
        auto end = newest.base() - 1;
        std::for_each(_operations.begin(), end, [](const auto& operation) { operation->_isDone = true; });
        _operations.erase(_operations.begin(), end);
    }

    bool hasNewScene = false;
    for (std::size_t i = 0; i < _operations.size();) {
        auto operation = _operations[i];
        if (!operation->_isReady) {
            ++i;
            continue;
        }
        _operations.erase(_operations.begin() + std::ptrdiff_t(i));
        if (operation->_kind == SceneOperation::Kind::Unload) {
            CloseAll([&](const Scene& scene) { return &scene == operation->_scene; });
        } else {
            hasNewScene |= Open(*operation);
        }
        operation->_isDone = true;
    }
    return hasNewScene;
}

bool Scenes::Open(SceneOperation& operation) {
    auto document = _world._assets ? _world._assets->Load<AuthoredFile>(operation._path) : nullptr;
    if (!document || document->root.name != "Scene") {
        Log::Error("There is no scene \"" + operation._path + "\"");
        return false;
    }

    bool isSingle = operation._kind == SceneOperation::Kind::LoadSingle;
    if (isSingle) CloseAll([](const Scene&) { return true; });

    Scene& scene = AddEmpty(SceneNameOf(operation._path), operation._path);
    if (isSingle || !_active) {
        _active = &scene;
        _world.time.sceneBegan = _world.time.now;
    }
    try {
        TemplateBuilder builder(*_world._assets, &_world);
        for (auto& object : builder.BuildScene(*document)) {
            SceneObject& placed = *object;
            placed.PutInto(nullptr, &scene, std::move(object));
        }
    } catch (const std::exception& error) {
        Log::Error(error.what());
    }

    std::vector<Ref<SceneObject>> objects;  // an initiator may keep its own for good, out of this scene
    for (auto& object : scene._objects) objects.push_back(object.get());

    // the initiators first: they build what the others are injected from
    std::vector<Ref<SceneInitiator>> initiators;
    for (std::size_t i = 0; i < scene._objects.size(); ++i)
        for (SceneInitiator* initiator : scene._objects[i]->GetAllBelow<SceneInitiator>())
            initiators.push_back(initiator);
    for (auto& initiator : initiators) {
        if (initiator->IsDestroyed()) continue;
        _world.InjectOne(*initiator);
        for (SceneObject* above = &initiator->Object(); above; above = above->_parent)
            above->_isActive = above->_isActiveSelf;
        if (initiator->Object()._isActive) _world.ActivateOne(*initiator);
        for (SceneObject* above = &initiator->Object(); above; above = above->_parent) above->_isActive = false;
    }

    for (auto& object : objects)
        if (!object->IsDestroyed()) _world.InjectTree(*object);
    for (auto& object : objects)
        if (!object->IsDestroyed()) _world.ActivateTree(*object, true);

    std::string name = scene._name;
    OnLoaded(name);
    for (auto& initiator : initiators) {
        if (!initiator || initiator->IsDestroyed()) continue;
        try {
            initiator->OnSceneCreated();
        } catch (...) {
            const Component& failed = *initiator;
            LogFailedCallback(typeid(failed));
        }
    }
    return true;
}

void Scenes::Leave(Scene& scene) {
    if (scene.context) scene.context->Dispose();
    while (!scene._objects.empty()) scene._objects.front()->Destroy();
}

void Scenes::CloseAll(const std::function<bool(const Scene&)>& isMeant) {
    std::vector<std::unique_ptr<Scene>> closed;
    for (auto& scene : _scenes)
        if (isMeant(*scene)) closed.push_back(std::move(scene));
    if (closed.empty()) return;
    std::erase(_scenes, nullptr);

    for (auto& scene : closed) {
        for (auto& operation : _operations)  // asked for twice; another scene may soon lie at its address
            if (operation->_scene == scene.get()) operation->_scene = nullptr;
        if (_active == scene.get()) _active = _scenes.empty() ? nullptr : _scenes.front().get();
    }
    for (auto& scene : closed)
        if (scene->context) scene->context->Dispose();
    for (auto& scene : closed) Leave(*scene);
    _world.CallLast();
    for (auto& scene : closed) Leave(*scene);  // what the last callbacks made there
    _world.CallLast();
    _world.ReleaseDead();
    malloc_trim(0);  // a scene's worth of free memory goes back to the system
    for (auto& scene : closed)
        if (!scene->_path.empty()) OnUnloaded(scene->_name);
}

}  // namespace Kite
