#pragma once

#include <vector>

#include "core/Namespaces.h"
#include "engine/scene/World.h"
#include "engine/ui/Rect.h"
#include "engine/ui/ScrollView.h"

namespace Corvane::Falvora::UI {

/// One entry of a list. Kinds of entries derive from it and show their content in `Setup`.
template <class T>
class UiInteractiveItem : public Component {
public:
    static void Describe(Type<UiInteractiveItem>& type) { type.template Operations<&UiInteractiveItem::OnClick>(); }

    virtual void Setup(const T& content) { Content = content; }
    void OnClick() { OnItemClicked(*this); }

    T Content{};
    Event<UiInteractiveItem&> OnItemClicked;
};

/// A list that scrolls sideways and tells what the player chooses in it.
template <class T>
class UiItemsList : public Component {
public:
    using Item = UiInteractiveItem<T>;
    static void Describe(Type<UiItemsList>& type) {
        type.template Fields<&UiItemsList::_scroll, &UiItemsList::_container>();
    }

    /// Copies the reference for each value.
    void Setup(const Item& reference, const std::vector<T>& content) {
        Clear();
        for (const T& value : content) {
            Item& item = GetWorld().template Instantiate<Item>(reference.Object(), {.parent = &_container->Object()});
            Items.push_back(&item);
            item.Setup(value);
            item.OnItemClicked.Subscribe(this, &UiItemsList::OnItemClicked);
        }
    }
    void Clear() {
        Items.clear();
        if (_container) _container->Object().DestroyChildren();
    }
    virtual void OnItemClicked(Item& item) { OnContentSelected(item.Content); }

    /// Just so far that all of it can be seen. A list that is shorter than its view stands in the middle.
    void ScrollToItem(const Item& item) {
        bool scrolls = _container->Width() > _container->ParentRect()->Width();
        _container->SetPivot({scrolls ? 0 : 0.5f, 0});
        _scroll->ScrollTo(*item.template Get<Rect>());
    }

    std::vector<Ref<Item>> Items;
    Event<const T&> OnContentSelected;

protected:
    Ref<ScrollView> _scroll;
    Ref<Rect> _container;
};

}  // namespace Corvane::Falvora::UI
