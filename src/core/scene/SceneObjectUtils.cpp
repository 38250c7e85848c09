/*
 * Fills containers with copies of a template and searches the tree of scene objects. Lists are
 * sized in two ways, both of which add through CreateElement: SetElementList hides surplus
 * children for later reuse, while SetListElementCount destroys them but keeps at least one.
 * FindAll and FindFirst share one recursive walk, VisitNamed, and differ in whether their visitor
 * lets it go on.
 */
#include "core/scene/SceneObjectUtils.h"

#include <algorithm>

#include "core/scene/SceneUtility.h"
#include "engine/base/Text.h"
#include "engine/scene/World.h"
#include "engine/ui/Layout.h"

namespace Corvane::Falvora::Utilities::SceneObjectUtils {

// With five children and a count of 3, nothing is created, the last two are hidden and the first
// three are returned in child order. A count of 0 hides all and returns an empty list.
std::vector<SceneObject*> SetElementList(int count, SceneObject* container, const SceneObject* elementTemplate) {
    if (!container) throw ArgumentError("container");
    if (!elementTemplate) throw ArgumentError("template");
    while (container->ChildCount() < count) CreateElement(*container, *elementTemplate);
    std::vector<SceneObject*> elements;
    for (int i = 0; i < container->ChildCount(); ++i) {
        SceneObject& child = container->Child(i);
        SetActiveFast(&child, i < count);
        if (i < count) elements.push_back(&child);
    }
    return elements;
}

static GroupLayout& LayoutOfElement(const SceneObject& element) {
    if (auto* layout = element.Get<GroupLayout>()) return *layout;
    throw InvalidOperationError(element.Name() + " has no layout that could be moved");
}

std::vector<SceneObject*> SetElementList(int count, SceneObject* container, const SceneObject* elementTemplate,
                                         int offset) {
    auto elements = SetElementList(count, container, elementTemplate);
    // Hidden children are moved too, so from two children on each needs a GroupLayout, or this
    // throws with the earlier ones already moved.
    for (int i = 1; i < container->ChildCount(); ++i) {
        GroupLayout& layout = LayoutOfElement(container->Child(i));
        Sides padding = layout.Padding();
        // Counting from the first child, which stays as it is, keeps repeated calls from adding
        // up: its 20 with an offset of 5 gives 15, 10, 5.
        padding.left = LayoutOfElement(container->Child(0)).Padding().left - float(offset * i);
        layout.SetPadding(padding);
    }
    return elements;
}

void SetListElementCount(int count, SceneObject* container, SceneObject* elementTemplate) {
    if (!container) throw ArgumentError("container");
    if (!elementTemplate) throw ArgumentError("elementTemplate");
    if (count > 0) elementTemplate->SetActive(true);
    // One child stays even at a count of 0. Removal goes from the end, so a template that is
    // itself the first child survives, and hiding it below leaves the list looking empty.
    int children = std::max(count, 1);
    while (container->ChildCount() < children) CreateElement(*container, *elementTemplate);
    while (container->ChildCount() > children) DestroyElement(*container);
    if (count == 0) elementTemplate->SetActive(false);
}

SceneObject& CreateElement(SceneObject& container, const SceneObject& elementTemplate) {
    SceneObject& element = container.GetWorld().Instantiate(elementTemplate, {.parent = &container});
    // The copy is shown even if the template is hidden.
    element.SetActive(true);
    return element;
}

// The container must have a child, and ChildCount must drop at once, or the loop in
// SetListElementCount would not end.
void DestroyElement(SceneObject& container) {
    Utility::InterceptDestroy(&container.Child(container.ChildCount() - 1));
}

void SetActiveFast(SceneObject* object, bool active) {
    if (object) object->SetActive(active);
}

void SetBehaviourEnabledFast(Component& behaviour, bool enabled) {
    behaviour.SetEnabled(enabled);
}

void SetLocalScaleFast(SceneObject& rect, const Vector3& scale) {
    // A change within the tolerance of NearlyEqual is dropped, not applied later.
    if (!NearlyEqual(rect.LocalScale(), scale)) rect.SetLocalScale(scale);
}

void DestroyAllChildren(SceneObject& object) {
    object.DestroyChildren();
}

/// Calls `visit` for each object below that fits, until it returns false.
template <class Visit>
static bool VisitNamed(const SceneObject& source, std::string_view name, bool matchCase, bool startsWith,
                       const Visit& visit) {
    // An object comes before its own children, and `source` itself is not tested. Unless matchCase
    // is set, `name` must arrive in lower case, since only the child's name is converted here.
    for (auto& child : source.Children()) {
        std::string childName = matchCase ? child->Name() : ToLower(child->Name());
        bool fits = startsWith ? childName.starts_with(name) : childName.find(name) != std::string::npos;
        if (fits && !visit(*child)) return false;
        // Objects below a fitting one are searched as well; a false from any depth ends the whole
        // walk.
        if (!VisitNamed(*child, name, matchCase, startsWith, visit)) return false;
    }
    return true;
}

std::vector<SceneObject*> FindAll(const SceneObject& source, std::string_view name, bool matchCase, bool startsWith) {
    std::vector<SceneObject*> found;
    VisitNamed(source, matchCase ? std::string(name) : ToLower(name), matchCase, startsWith, [&](SceneObject& object) {
        found.push_back(&object);
        return true;
    });
    return found;
}

// Gives null if nothing fits. The walk goes deep first, so a fitting grandchild under the first
// child wins over a fitting second child.
SceneObject* FindFirst(const SceneObject& source, std::string_view name, bool matchCase, bool startsWith) {
    SceneObject* found = nullptr;
    VisitNamed(source, matchCase ? std::string(name) : ToLower(name), matchCase, startsWith, [&](SceneObject& object) {
        found = &object;
        return false;
    });
    return found;
}

SceneObject* FindDeepChild(SceneObject& parent, std::string_view name) {
    return parent.FindBelow(name);
}

// A name that isn't found gives a new object instead of null, so a misspelled one goes unnoticed.
SceneObject& GetChildForced(SceneObject& source, std::string_view name) {
    SceneObject* child = source.FindChild(name);
    return child ? *child : source.GetWorld().Create(std::string(name), &source);
}

// Compare the result with a squared distance: 30 units apart gives 900.
float SqrMagnitude(const SceneObject& a, const SceneObject& b) {
    return LengthSquared(a.Position() - b.Position());
}

}  // namespace Corvane::Falvora::Utilities::SceneObjectUtils
