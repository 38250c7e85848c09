#pragma once

#include <string>

#include "core/Namespaces.h"
#include "engine/base/Dictionary.h"

namespace Corvane::Falvora::UI {

class UIAnimationComponent;

/// Knows the elements of the interface between which rewards and the like fly.
class UIAnimationComponentManager {
public:
    /// False if there is one of that id already; that one stays.
    bool Register(UIAnimationComponent& newComponent);
    void Unregister(UIAnimationComponent& component);
    bool IsRegistered(const std::string& id) const { return _components.Contains(id); }
    /// None, and an error in the log, if there is no such element.
    UIAnimationComponent* GetComponent(const std::string& id) const;

private:
    Dictionary<std::string, Ref<UIAnimationComponent>> _components;
};

/// Names its object for such flights, as long as the object is active or as long as it exists.
class UIAnimationComponent : public Component {
public:
    enum class ComponentRegisterSettings { WhileActive, WhileAlive };

    static void Describe(Type<UIAnimationComponent>& type);
    void Init(UIAnimationComponentManager& componentManager) { _componentManager = &componentManager; }

    const std::string& Id() const { return _componentId; }
    /// What flies in its place: a copy of this.
    SceneObject& GetCloneObject() const { return _targetOverride ? *_targetOverride : Object(); }

    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void Register();
    void Unregister();

    std::string _componentId;
    ComponentRegisterSettings _registerSettings = ComponentRegisterSettings::WhileActive;
    Ref<SceneObject> _targetOverride;
    bool _isRegistered = false;
    UIAnimationComponentManager* _componentManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
