#include "ui/framework/widgets/UIAnimationComponent.h"

#include <utility>

#include "engine/base/Log.h"

namespace Corvane::Falvora::UI {

bool UIAnimationComponentManager::Register(UIAnimationComponent& newComponent) {
    if (IsRegistered(newComponent.Id())) return false;
    _components.Add(newComponent.Id(), &newComponent);
    return true;
}

void UIAnimationComponentManager::Unregister(UIAnimationComponent& component) {
    auto* registered = _components.Find(component.Id());
    if (registered && registered->Get() == &component) _components.Remove(component.Id());
}

UIAnimationComponent* UIAnimationComponentManager::GetComponent(const std::string& id) const {
    if (auto* component = _components.Find(id)) return component->Get();
    Log::Error("No component with id: " + id + "!");
    return nullptr;
}

void UIAnimationComponent::Describe(Type<UIAnimationComponent>& type) {
    using Self = UIAnimationComponent;
    type.Fields<&Self::_componentId, &Self::_registerSettings, &Self::_targetOverride>();
}

void UIAnimationComponent::OnStart() {
    if (_registerSettings == ComponentRegisterSettings::WhileAlive) Register();
}

void UIAnimationComponent::OnEnable() {
    if (_registerSettings == ComponentRegisterSettings::WhileActive) Register();
}

void UIAnimationComponent::OnDisable() {
    if (_registerSettings == ComponentRegisterSettings::WhileActive) Unregister();
}

void UIAnimationComponent::OnDestroy() {
    Unregister();
}

void UIAnimationComponent::Register() {
    _componentManager->Register(*this);
    _isRegistered = true;
}

void UIAnimationComponent::Unregister() {
    if (std::exchange(_isRegistered, false)) _componentManager->Unregister(*this);
}

}  // namespace Corvane::Falvora::UI
