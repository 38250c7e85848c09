#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/scene/Assets.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"

namespace Kite {

/// A part of the engine that takes its turn in every frame: input, physics,
/// pointer events, sound, drawing. The methods stand in the order of the frame.
class FramePart {
public:
    virtual ~FramePart() = default;
    virtual void OnInput() {}     // take samples that hold for the whole frame
    virtual void OnPointers() {}  // bring them to the widgets
    virtual void BeforeSteps() {}
    virtual void OnStep(float) {}      // the simulation, after every `Component::OnStep`
    virtual void AfterSteps(float) {}  // how far the next step is under way, 0 to 1
    virtual void OnAdvance() {}        // tweens, animators, timed results; after the routines
    virtual void OnLayout() {}         // after every `OnLateFrame`
    virtual void OnDraw() {}
};

/// What the game tells the device about itself, and hears from it.
struct Application {
    Event<bool> OnPause;  // true: paused
    Event<> OnQuit;
    int targetFrameRate = 60;
    int verticalSyncCount = 1;  // screen refreshes for one picture; 0: doesn't wait
    bool runsInBackground = false;
    bool keepsScreenOn = false;
    bool isQuitting = false;

    void Quit() { isQuitting = true; }  // at the end of this frame
};

/// How a copy is placed. Without a pose it keeps the original's local layout.
struct Placement {
    SceneObject* parent = nullptr;   // none: top level of the active scene
    std::optional<Pose> local = {};  // in the parent
    std::optional<Pose> world = {};
    std::string name = {};                                   // empty: the original's
    std::function<void(SceneObject&)> beforeInjection = {};  // the copy stands, but nobody in it has been called
};

/// One running engine: scenes, clocks, routines and the order of a frame. The
/// game has one, a test may have several.
class World {
public:
    explicit World(std::shared_ptr<IClock> clock = std::make_shared<SystemClock>(), Assets* assets = nullptr);
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    /// The one whose frame runs, else the one that was made, or made current, last.
    static World& Current();
    /// For a test that calls into one of several worlds between their frames.
    void MakeCurrent();

    /// Runs one frame, from the samples of the input to the drawing.
    void Frame();

    SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    SceneObject& Instantiate(const SceneObject& original, const Placement& placement = {});
    /// Copies a template and returns the component that was looked for on its root.
    template <class T>
    T& Instantiate(const SceneObject& original, const Placement& placement = {}) {
        SceneObject& copy = Instantiate(original, placement);
        if (T* found = copy.Get<T>()) return *found;
        throw InvalidOperationError(original.Name() + " has no " + TypeName(typeid(T)));
    }

    /// Parts run in the order in which they were added.
    template <class T, class... Args>
    T& AddPart(Args&&... args) {
        auto part = std::make_unique<T>(std::forward<Args>(args)...);
        T& added = *part;
        _parts.push_back(std::move(part));
        return added;
    }
    template <class T>
    T* Part() const {
        for (auto& part : _parts)
            if (T* found = dynamic_cast<T*>(part.get())) return found;
        return nullptr;
    }

    /// Tools that plain functions need, too, such as the kept settings. Their owner offers them at the start.
    template <class T>
    void Provide(T& tool) {
        _tools[typeid(T)] = &tool;
    }
    /// The current world's; throws if nobody has offered it.
    template <class T>
    static T& Need() {
        auto& tools = Current()._tools;
        auto found = tools.find(typeid(T));
        if (found == tools.end()) throw InvalidOperationError("This world has no " + TypeName(typeid(T)));
        return *static_cast<T*>(found->second);
    }

    /// What would be a global variable if a process had only one world: the current world's, made when first used.
    template <class T>
    static T& Own() {
        std::shared_ptr<void>& own = Current()._own[typeid(T)];
        if (!own) own = std::make_shared<T>();
        return *static_cast<T*>(own.get());
    }

    /// Runs routines that belong to the whole run.
    RoutineHandle StartRoutine(Routine routine) { return routines.Start(std::move(routine)); }
    Assets& GetAssets() const;
    Assets* FindAssets() const { return _assets; }  // none in a world without

    FrameTime time;
    Application application;
    RoutineRunner routines;
    /// What objects are injected from whose scene has no context of its own.
    Context* rootContext = nullptr;
    /// Grows whenever an object whose place has been read moves, and when one changes its layer.
    std::uint32_t placeChanges = 1;
    std::unique_ptr<Scenes> scenes;

private:
    using Ticking = std::map<int, std::vector<Component*>>;  // by frame order
    struct Dead {
        std::unique_ptr<SceneObject> object;
        std::unique_ptr<Component> component;
        bool isCalled;
    };
    using LifeCall = void (Component::*)();

    // life
    void WakeTree(SceneObject& object);
    void InjectTree(SceneObject& object);
    void InjectOne(Component& component);
    void ActivateTree(SceneObject& object, bool isParentActive);
    void DeactivateTree(SceneObject& object);
    void ActivateOne(Component& component);
    void SwitchOff(Component& component);
    void Call(Component& component, LifeCall callback);
    std::unique_ptr<SceneObject> CopyTree(const SceneObject& original);
    void CopyFields(const SceneObject& original);

    // the frame
    Ticking RunStarts();
    void RunNewcomers();
    void RunTicking(Ticking& list, LifeCall callback);
    void List(Component& component);
    template <class Method, class... Args>
    void RunParts(Method method, Args... args);

    // the end
    void Bury(std::unique_ptr<SceneObject> object);
    void Bury(std::unique_ptr<Component> component);
    void CallLast();  // `OnDisable` and `OnDestroy` of all that was destroyed
    void CallLastBelow(SceneObject& object);
    void CallLastOne(Component& component);
    void TakeInitiators(SceneObject& object, std::vector<std::unique_ptr<Component>>& initiators);
    void ReleaseDead();

    std::vector<std::unique_ptr<FramePart>> _parts;
    std::unordered_map<std::type_index, void*> _tools;
    std::unordered_map<std::type_index, std::shared_ptr<void>> _own;
    Assets* _assets;
    std::vector<Ref<Component>> _toStart;
    Ticking _steps, _frames, _lateFrames;
    std::vector<Dead> _dead;

    friend class Component;
    friend class Scenes;
    friend class SceneObject;
};

}  // namespace Kite
