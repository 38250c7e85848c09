#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Event.h"
#include "engine/scene/SceneObject.h"

namespace Kite {

class Context;
class World;

/// One loaded scene: its top-level objects and the context that its initiator built.
class Scene {
public:
    const std::string& Name() const { return _name; }  // without folders
    const std::string& Path() const { return _path; }
    const std::vector<std::unique_ptr<SceneObject>>& Objects() const { return _objects; }
    SceneObject* Find(std::string_view name) const;  // anywhere in it, breadth first

    /// What its objects are injected from; without one, from the whole run's.
    Context* context = nullptr;

private:
    std::string _name, _path;
    std::vector<std::unique_ptr<SceneObject>> _objects;

    friend class Scenes;
    friend class SceneObject;
    friend class World;
};

/// A load or an unload under way.
class SceneOperation {
public:
    bool IsDone() const { return _isDone; }
    float Progress() const { return _isDone ? 1.0f : _progress; }  // 0 to 1

private:
    enum class Kind { LoadSingle, LoadAdditive, Unload };
    Kind _kind = Kind::LoadSingle;
    std::string _path;
    const Scene* _scene = nullptr;  // to unload; only compared
    bool _isDone = false, _isReady = false;
    float _progress = 0;
    std::vector<std::string> _toPrepare;  // templates that the scene uses, not read yet
    std::size_t _prepared = 0;

    friend class Scenes;
};

/// Loads and unloads scenes. Whatever is asked for happens at the end of a frame,
/// before what was destroyed is released.
class Scenes {
public:
    enum class Mode { Single, Additive };

    explicit Scenes(World& world) : _world(world) {}

    /// At the end of this frame.
    std::shared_ptr<SceneOperation> Load(std::string_view path, Mode mode = Mode::Single);
    /// Over several frames, as the only scene.
    std::shared_ptr<SceneOperation> LoadLater(std::string_view path);
    std::shared_ptr<SceneOperation> Unload(Scene& scene);
    bool CanLoad(std::string_view path) const;

    /// Where new objects go. An additive load leaves it as it is.
    Scene& Active();
    const std::vector<std::unique_ptr<Scene>>& All() const { return _scenes; }
    /// Holds what survives every load.
    Scene& Keeper() { return *_keeper; }

    Event<const std::string&> OnLoaded;  // the scene's name
    Event<const std::string&> OnUnloaded;

private:
    void PrepareSome();  // once a frame
    bool CarryOut();     // at the frame's end; true if a new scene stands
    bool Open(SceneOperation& operation);
    void Leave(Scene& scene);
    void CloseForGood();  // the world ends
    void CloseAll(const std::function<bool(const Scene&)>& isMeant);
    Scene& AddEmpty(std::string name, std::string path);

    World& _world;
    std::unique_ptr<Scene> _keeper;
    std::vector<std::unique_ptr<Scene>> _scenes;
    Scene* _active = nullptr;
    std::vector<std::shared_ptr<SceneOperation>> _operations;
    bool _isClosing = false;

    friend class World;
};

}  // namespace Kite
