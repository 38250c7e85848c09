#pragma once

#include "core/Namespaces.h"
#include "engine/ui/Image.h"

namespace Corvane::Falvora::UI {

/// The lights of one slot of the wheel.
class RouletteItem : public Component {
public:
    static void Describe(Type<RouletteItem>& type);

    void Select() { _itemSelection->SetActive(true); }
    void Deselect() { _itemSelection->SetActive(false); }
    void Clear();
    /// It begins to shine.
    void Winning();

    bool IsPlane = false;  // the slot is meant for an aircraft

private:
    Routine Shine();

    Ref<SceneObject> _itemSelection;
    Ref<Image> _itemShining;
};

}  // namespace Corvane::Falvora::UI
