#pragma once

#include <memory>
#include <string>

#include "engine/scene/Context.h"
#include "engine/scene/Ref.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Type.h"

namespace Kite {

class Collider;
struct Contact;
class SceneObject;
class World;

/// When a class's `OnFrame` runs within a frame; classes of one order run in order of creation.
namespace FrameOrder {
inline constexpr int TouchControls = -300;
inline constexpr int PilotInput = -200;
inline constexpr int BattleCamera = -100;
inline constexpr int Normal = 0;
inline constexpr int FramePump = 1000;  // the plain services tick last
}  // namespace FrameOrder

/// Behaviour on a scene object. Derive from it, say `using Base = Parent;` where
/// the parent is not `Component` itself, and override what is needed; overrides
/// of the callbacks are public. Its life:
///
///     Init(services...) -> OnCreate -> OnEnable -> OnStart
///         -> OnStep, OnFrame, OnLateFrame ... -> OnDisable -> OnDestroy
///
/// `Init` is not virtual: the engine calls the one of each class in the chain,
/// base first. Methods of a copy may be called before its `OnCreate`.
class Component : public Tracked {
public:
    using Base = void;

    Component() = default;
    ~Component() override;

    virtual void OnCreate() {}  // once, inside the call that first activates the object
    virtual void OnEnable() {}  // whenever it becomes active and enabled
    virtual void OnStart() {}   // once, before the first step or frame, never inside the activating call
    virtual void OnStep() {}    // before each physics step
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}  // after all `OnFrame` and routines
    virtual void OnDisable() {}
    virtual void OnDestroy() {}  // at the frame's end; everything around it can still be read

    /// It has just been put on its object, in a template, too; nothing else can be counted on yet.
    virtual void OnAttach() {}
    /// The template or scene that holds it has been read: fill references that were left empty.
    virtual void OnValidate() {}

    // of the rigid body on this object, or of a collider without one
    virtual void OnContact(const Contact&) {}
    virtual void OnTriggerEnter(Collider&) {}
    virtual void OnTriggerExit(Collider&) {}

    SceneObject& Object() const { return *_object; }
    World& GetWorld() const;
    const TypeInfo& GetType() const { return *_type; }
    const std::string& Name() const { return _type->name; }

    /// Its own switch; it works only while its object is active, too.
    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    bool IsActiveAndEnabled() const;
    bool IsStarted() const { return _isStarted; }

    /// Shorthands for the object's.
    template <class T>
    T* Get() const;
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();

private:
    SceneObject* _object = nullptr;
    const TypeInfo* _type = nullptr;
    Component* _copy = nullptr;  // while a tree is being copied
    bool _isEnabled = true;
    bool _lacksServices = false;  // its `Init` failed, so it gets no callbacks
    bool _isInjected = false, _isCreated = false, _isOn = false, _isStarted = false, _isListed = false;

    friend class SceneObject;
    friend class World;
    friend class RoutineRunner;
    friend class TemplateBuilder;
    friend Component* RemapCopied(Component*);
    template <class>
    friend struct ComponentTypeFiller;
};

/// Builds the contexts of a scene. Initiators are created before everything
/// else in their scene; the rest is injected from the context that they set.
class SceneInitiator : public Component {
public:
    ~SceneInitiator() override;

    /// The whole scene stands and "loaded" has been raised.
    virtual void OnSceneCreated() {}

    Context* GetContext() const { return _context.get(); }

protected:
    /// Without a parent it serves the whole run, else this scene. It ends with
    /// this initiator: a scene's before the scene's objects, the run's after all others.
    Context& BuildContext(std::string name, Context* parent = nullptr);

private:
    std::unique_ptr<Context> _context;
};

/// A class whose `Init` is something else than the taking of services says
/// `using InitIsNotInjection = ItsName;` and names the method for services in `Describe`.
template <class T>
constexpr bool TakesServicesInInit() {
    if constexpr (requires { typename T::InitIsNotInjection; }) {
        if constexpr (std::is_same_v<typename T::InitIsNotInjection, T>) return false;
    }
    return HasOwnInit<T>();
}

template <class T>
struct ComponentTypeFiller {
    static void Fill(TypeInfo& info) {
        if constexpr (std::is_same_v<T, Component>) {
            return;
        } else {
            using Declared = typename T::Base;
            using Parent = std::conditional_t<std::is_void_v<Declared>, Component, Declared>;
            static_assert(std::is_base_of_v<Parent, T>, "`using Base` names the class that this one derives from");
            info.base = &TypeOf<Parent>();
            info.frameOrder = info.base->frameOrder;
            info.injections = info.base->injections;
            if constexpr (std::is_default_constructible_v<T>) {
                info.create = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
            }
            if constexpr (TakesServicesInInit<T>()) {
                info.injections.push_back([](Component& component, Context& context) {
                    CallWithServices(context, static_cast<T&>(component), &T::Init);
                });
            }
        }
        info.toOwner = [](Component& component) -> void* { return static_cast<T*>(&component); };
        info.hasStep = !std::is_same_v<decltype(&T::OnStep), void (Component::*)()>;
        info.hasFrame = !std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>;
        info.hasLateFrame = !std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>;
        info.isInitiator = std::is_base_of_v<SceneInitiator, T>;
    }
};

template <class T>
template <auto Method>
void Type<T>::Inject() {
    _info.injections.push_back(
        [](Component& component, Context& context) { CallWithServices(context, static_cast<T&>(component), Method); });
}

}  // namespace Kite

#include "engine/scene/SceneObject.h"
