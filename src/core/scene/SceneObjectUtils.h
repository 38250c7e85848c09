#pragma once

#include <concepts>
#include <string_view>
#include <vector>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Utilities {

/// Lists that are made of copies of one template, searches by name, and setters that leave alone what is right already.
namespace SceneObjectUtils {

/// Makes the first `count` children active and all others inactive, after copying the template as often as that takes.
/// The active ones come back in order. Throws ArgumentError if there is no container or no template.
std::vector<SceneObject*> SetElementList(int count, SceneObject* container, const SceneObject* elementTemplate);
/// Besides, each child's layout stands `offset` further to the left than the one before.
std::vector<SceneObject*> SetElementList(int count, SceneObject* container, const SceneObject* elementTemplate,
                                         int offset);
/// The same with one component of each.
template <std::derived_from<Component> T>
std::vector<T*> SetElementList(int count, SceneObject* container, const T* elementTemplate) {
    std::vector<T*> elements;
    for (SceneObject* child : SetElementList(count, container, elementTemplate ? &elementTemplate->Object() : nullptr))
        elements.push_back(child->Get<T>());
    return elements;
}

/// Leaves exactly so many children, copying the template or destroying the last ones. The template is meant to be the
/// first of them: for a count of 0 it stays, inactive.
void SetListElementCount(int count, SceneObject* container, SceneObject* elementTemplate);
SceneObject& CreateElement(SceneObject& container, const SceneObject& elementTemplate);
/// The last one.
void DestroyElement(SceneObject& container);

void SetActiveFast(SceneObject* object, bool active);
void SetBehaviourEnabledFast(Component& behaviour, bool enabled);
void SetLocalScaleFast(SceneObject& rect, const Vector3& scale);

void DestroyAllChildren(SceneObject& object);

/// It was set, and is gone since; a reference that never was set is not destroyed.
template <class T>
bool IsDestroyed(const Ref<T>& object) {
    return object.IsDestroyed();
}

/// Below the source, depth first. The name may be a part of theirs, or only the beginning.
std::vector<SceneObject*> FindAll(const SceneObject& source, std::string_view name, bool matchCase, bool startsWith);
SceneObject* FindFirst(const SceneObject& source, std::string_view name, bool matchCase, bool startsWith);
/// Breadth first and by the exact name, the parent included.
SceneObject* FindDeepChild(SceneObject& parent, std::string_view name);
/// Made, empty, if there is none.
SceneObject& GetChildForced(SceneObject& source, std::string_view name);

float SqrMagnitude(const SceneObject& a, const SceneObject& b);

}  // namespace SceneObjectUtils

}  // namespace Corvane::Falvora::Utilities
