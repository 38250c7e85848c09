#include "engine/scene/World.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Kite {

static World* TheCurrentWorld = nullptr;
static std::vector<World*> TheLivingWorlds;  // oldest first

World::World(std::shared_ptr<IClock> clock, Assets* assets) : _assets(assets) {
    TheLivingWorlds.push_back(this);
    TheCurrentWorld = this;
    time.clock = std::move(clock);
    scenes = std::make_unique<Scenes>(*this);
    scenes->_keeper = std::make_unique<Scene>();
}

World::~World() {
    World* outer = std::exchange(TheCurrentWorld, this);
    application.OnQuit();
    scenes->CloseForGood();
    scenes.reset();
    routines.StopAll();
    _parts.clear();
    std::erase(TheLivingWorlds, this);
    if (outer == this) outer = TheLivingWorlds.empty() ? nullptr : TheLivingWorlds.back();
    TheCurrentWorld = outer;
}

void World::MakeCurrent() {
    TheCurrentWorld = this;
}

World& World::Current() {
    if (!TheCurrentWorld) throw InvalidOperationError("No world has been made");
    return *TheCurrentWorld;
}

Assets& World::GetAssets() const {
    if (!_assets) throw InvalidOperationError("This world was made without assets");
    return *_assets;
}

// ---- one frame ----

template <class Method, class... Args>
void World::RunParts(Method method, Args... args) {
    for (std::size_t i = 0; i < _parts.size(); ++i) {
        try {
            (_parts[i].get()->*method)(args...);
        } catch (...) {
            const FramePart& part = *_parts[i];
            LogFailedCallback(typeid(part));
        }
    }
}

void World::Frame() {
    World* outer = std::exchange(TheCurrentWorld, this);
    time.BeginFrame();
    RunParts(&FramePart::OnInput);
    RunParts(&FramePart::OnPointers);
    RunStarts();

    RunParts(&FramePart::BeforeSteps);
    for (int i = 0; i < Time::MostStepsInFrame && time.untilNextStep >= Time::FixedStep - 1e-6; ++i) {
        RunTicking(_steps, &Component::OnStep);
        RunParts(&FramePart::OnStep, Time::FixedStep);
        time.untilNextStep = std::max(0.0, time.untilNextStep - Time::FixedStep);
    }
    RunParts(&FramePart::AfterSteps, float(std::min(1.0, time.untilNextStep / Time::FixedStep)));

    RunStarts();
    RunTicking(_frames, &Component::OnFrame);

    if (_assets) _assets->LoadSome(0.004);
    scenes->PrepareSome();
    routines.ResumeFrame();
    RunParts(&FramePart::OnAdvance);
    RunNewcomers();

    RunTicking(_lateFrames, &Component::OnLateFrame);
    RunParts(&FramePart::OnLayout);
    routines.ResumeEndOfFrame();

    bool hasNewScene = scenes->CarryOut();
    CallLast();
    ReleaseDead();
    // after a scene change the last picture stays until the new scene's first frame has run
    if (!hasNewScene) RunParts(&FramePart::OnDraw);
    TheCurrentWorld = outer;
}

/// Returns those that have an `OnFrame`.
World::Ticking World::RunStarts() {
    Ticking started;
    for (std::size_t i = 0; i < _toStart.size(); ++i) {
        Component* component = _toStart[i].Get();
        if (!component || component->_isStarted || !component->_isOn || component->IsDestroyed()) continue;
        component->_isStarted = true;
        Call(*component, &Component::OnStart);
        if (component->_type->hasFrame) started[component->_type->frameOrder].push_back(component);
    }
    _toStart.clear();
    return started;
}

/// What has come to life since the others had their `OnFrame` must be ready for its first picture, too, though no time
/// has passed for it yet.
void World::RunNewcomers() {
    const float delta = std::exchange(time.delta, 0.0f), unscaledDelta = std::exchange(time.unscaledDelta, 0.0f);
    while (!_toStart.empty()) {
        Ticking newcomers = RunStarts();
        RunTicking(newcomers, &Component::OnFrame);
    }
    time.delta = delta;
    time.unscaledDelta = unscaledDelta;
}

void World::RunTicking(Ticking& list, LifeCall callback) {
    for (auto& [order, components] : list) {
        for (std::size_t i = 0; i < components.size(); ++i) {  // may grow meanwhile
            Component* component = components[i];
            if (component->_isOn && component->_isStarted && !component->IsDestroyed()) Call(*component, callback);
        }
    }
}

void World::List(Component& component) {
    if (std::exchange(component._isListed, true)) return;
    auto add = [&](Ticking& list) { list[component._type->frameOrder].push_back(&component); };
    if (component._type->hasStep) add(_steps);
    if (component._type->hasFrame) add(_frames);
    if (component._type->hasLateFrame) add(_lateFrames);
}

void World::Call(Component& component, LifeCall callback) {
    try {
        (component.*callback)();
    } catch (...) {
        LogFailedCallback(typeid(component));
    }
}

// ---- coming to life ----

SceneObject& World::Create(std::string name, SceneObject* parent) {
    if (parent && parent->IsDestroyed()) throw ArgumentError("The parent for " + name + " has been destroyed");
    std::unique_ptr<SceneObject> made(new SceneObject(this));
    SceneObject& object = *made;
    object._name = std::move(name);
    object.PutInto(parent, parent ? parent->_scene : &scenes->Active(), std::move(made));
    object._isActive = object._scene && (!parent || parent->_isActive);
    return object;
}

SceneObject& World::Instantiate(const SceneObject& original, const Placement& placement) {
    if (placement.parent && placement.parent->IsDestroyed())
        throw ArgumentError("The parent for a copy of " + original.Name() + " has been destroyed");

    auto made = CopyTree(original);
    SceneObject& copy = *made;
    CopyFields(original);
    if (!placement.name.empty()) copy._name = placement.name;
    copy.PutInto(placement.parent, placement.parent ? placement.parent->_scene : &scenes->Active(), std::move(made));
    if (placement.local) {
        copy.SetLocalPosition(placement.local->position);
        copy.SetLocalRotation(placement.local->rotation);
    }
    if (placement.world) copy.SetPose(placement.world->position, placement.world->rotation);

    if (placement.beforeInjection) placement.beforeInjection(copy);
    WakeTree(copy);
    return copy;
}

/// The objects and components, each original knowing its copy until the fields have been copied, too.
std::unique_ptr<SceneObject> World::CopyTree(const SceneObject& original) {
    std::unique_ptr<SceneObject> copy(new SceneObject(this));
    const_cast<SceneObject&>(original)._copy = copy.get();
    copy->_name = original._name;
    copy->_tag = original._tag;
    copy->_layer = original._layer;
    copy->_isActiveSelf = original._isActiveSelf;
    copy->_localPosition = original._localPosition;
    copy->_localRotation = original._localRotation;
    copy->_localScale = original._localScale;

    copy->_components.reserve(original._components.size());
    for (auto& component : original._components) {
        auto twin = component->_type->create();
        twin->_object = copy.get();
        twin->_type = component->_type;
        twin->_isEnabled = component->_isEnabled;
        component->_copy = twin.get();
        copy->_components.push_back(std::move(twin));
        copy->_components.back()->OnAttach();
    }
    copy->_children.reserve(original._children.size());
    for (auto& child : original._children) {
        auto twin = CopyTree(*child);
        twin->_parent = copy.get();
        copy->_children.push_back(std::move(twin));
    }
    return copy;
}

static void VisitTree(const SceneObject& root, const std::function<void(SceneObject&)>& visit) {
    visit(const_cast<SceneObject&>(root));
    for (auto& child : root.Children()) VisitTree(*child, visit);
}

void World::CopyFields(const SceneObject& original) {
    VisitTree(original, [](SceneObject& object) {
        for (auto& component : object._components) {
            Component& copy = *component->_copy;
            for (const TypeInfo* type = component->_type; type; type = type->base)
                for (const FieldInfo& field : type->fields)
                    field.copy(field.address(type->toOwner(copy)), field.address(type->toOwner(*component)));
        }
    });
    VisitTree(original, [](SceneObject& object) {
        object._copy = nullptr;
        for (auto& component : object._components) component->_copy = nullptr;
    });
}

SceneObject* RemapCopied(SceneObject* original) {
    return original && original->_copy ? original->_copy : original;
}
Component* RemapCopied(Component* original) {
    return original && original->_copy ? original->_copy : original;
}

void World::WakeTree(SceneObject& object) {
    InjectTree(object);
    if (object._isActiveSelf && !object.IsDestroyed())
        ActivateTree(object, !object._parent || object._parent->_isActive);
}

void World::InjectTree(SceneObject& object) {
    for (std::size_t i = 0; i < object._components.size(); ++i) InjectOne(*object._components[i]);
    for (std::size_t i = 0; i < object._children.size(); ++i) InjectTree(*object._children[i]);
}

void World::InjectOne(Component& component) {
    if (component._isInjected) return;
    Scene* scene = component._object->_scene;
    Context* context = scene && scene->context ? scene->context : rootContext;
    if (!context && !component._type->injections.empty()) return;
    component._isInjected = true;
    for (auto inject : component._type->injections) {
        try {
            inject(component, *context);
        } catch (...) {
            component._lacksServices = true;
            return LogFailedCallback(typeid(component));
        }
    }
}

void World::ActivateTree(SceneObject& object, bool isParentActive) {
    if (!isParentActive || !object._isActiveSelf || object.IsDestroyed()) return;
    object._isActive = true;
    for (std::size_t i = 0; i < object._components.size() && object._isActive; ++i) ActivateOne(*object._components[i]);

    std::vector<SceneObject*> children;  // callbacks may change the list; the objects stay until the frame's end
    children.reserve(object._children.size());
    for (auto& child : object._children) children.push_back(child.get());
    for (SceneObject* child : children) {
        if (!object._isActive) return;
        if (!child->_isActive && child->_parent == &object) ActivateTree(*child, true);
    }
}

void World::ActivateOne(Component& component) {
    if (component.IsDestroyed()) return;
    InjectOne(component);
    if (component._lacksServices) return;
    if (!component._isInjected)  // it would reach for them in its callbacks, so it gets none
        return Log::Error(component.Name() + " asks for services, but there is no context yet");
    if (!std::exchange(component._isCreated, true)) {
        Call(component, &Component::OnCreate);
        List(component);
    }
    if (component._isOn || !component.IsActiveAndEnabled() || component.IsDestroyed()) return;
    component._isOn = true;
    if (!component._isStarted) _toStart.push_back(&component);
    Call(component, &Component::OnEnable);
}

void World::DeactivateTree(SceneObject& object) {
    if (!object._isActive) return;
    object._isActive = false;
    for (std::size_t i = 0; i < object._components.size(); ++i) {
        Component& component = *object._components[i];
        SwitchOff(component);
        routines.StopOf(component);
    }
    std::vector<SceneObject*> children;
    for (auto& child : object._children) children.push_back(child.get());
    for (SceneObject* child : children) DeactivateTree(*child);
}

void World::SwitchOff(Component& component) {
    if (std::exchange(component._isOn, false)) Call(component, &Component::OnDisable);
}

// ---- the end ----

void World::Bury(std::unique_ptr<SceneObject> object) {
    if (object) _dead.push_back({std::move(object), nullptr, false});
}

void World::Bury(std::unique_ptr<Component> component) {
    _dead.push_back({nullptr, std::move(component), false});
}

/// The one whose context serves the whole run.
static bool HoldsRootContext(const SceneObject& object) {
    for (auto& component : object.Components()) {
        auto* initiator = dynamic_cast<SceneInitiator*>(component.get());
        if (initiator && initiator->GetContext() && !initiator->GetContext()->Parent()) return true;
    }
    return false;
}

void World::CallLastOne(Component& component) {
    if (component._lacksServices) return;
    SwitchOff(component);
    if (component._isInjected || component._isCreated) Call(component, &Component::OnDestroy);
}

static void DisposeContextOf(Component& component) {
    auto* initiator = dynamic_cast<SceneInitiator*>(&component);
    if (initiator && initiator->GetContext()) initiator->GetContext()->Dispose();
}

/// Whoever stands beside or below an initiator can still tell its services that he goes.
void World::CallLastBelow(SceneObject& object) {
    for (std::size_t i = 0; i < object._components.size(); ++i) CallLastOne(*object._components[i]);
    for (std::size_t i = 0; i < object._children.size(); ++i) CallLastBelow(*object._children[i]);
    for (std::size_t i = 0; i < object._components.size(); ++i) DisposeContextOf(*object._components[i]);
}

void World::CallLast() {
    for (bool isRootsTurn : {false, true}) {
        for (std::size_t i = 0; i < _dead.size(); ++i) {  // grows when a callback destroys something
            if (_dead[i].isCalled || (_dead[i].object && HoldsRootContext(*_dead[i].object) && !isRootsTurn)) continue;
            _dead[i].isCalled = true;
            SceneObject* object = _dead[i].object.get();
            Component* component = _dead[i].component.get();
            if (object) CallLastBelow(*object);
            if (component) {
                CallLastOne(*component);
                DisposeContextOf(*component);
            }
        }
    }
}

void World::TakeInitiators(SceneObject& object, std::vector<std::unique_ptr<Component>>& initiators) {
    for (auto& component : object._components)
        if (component->_type->isInitiator) initiators.push_back(std::move(component));
    std::erase(object._components, nullptr);
    for (auto& child : object._children) TakeInitiators(*child, initiators);
}

void World::ReleaseDead() {
    if (_dead.empty()) return;
    for (auto* list : {&_steps, &_frames, &_lateFrames})
        for (auto& [order, components] : *list)
            std::erase_if(components, [](Component* component) { return component->IsDestroyed(); });

    // the services go after everything that may still know them, the whole run's last
    std::vector<std::unique_ptr<Component>> initiators;
    for (Dead& dead : _dead)
        if (dead.object) TakeInitiators(*dead.object, initiators);
    _dead.clear();
    for (bool isRootsTurn : {false, true}) {
        for (auto& initiator : initiators) {
            Context* context = initiator ? static_cast<SceneInitiator&>(*initiator).GetContext() : nullptr;
            bool isRoot = context && !context->Parent();
            if (isRoot != isRootsTurn) continue;
            if (isRoot && context == rootContext) rootContext = nullptr;
            for (auto& scene : scenes->All())  // this one stays, when only its initiator was destroyed
                if (scene->context == context) scene->context = nullptr;
            initiator.reset();
        }
    }
}

}  // namespace Kite
