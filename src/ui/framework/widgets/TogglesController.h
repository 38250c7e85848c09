#pragma once

#include <vector>

#include "core/Namespaces.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"

namespace Corvane::Falvora::UI {

/// What changes its look with a toggle.
class ToggleItem : public Component {
public:
    static void Describe(Type<ToggleItem>& type);

    bool IsActive() const { return _toggle->IsOn(); }
    void SetGraphicColor(Color color);

private:
    Ref<Toggle> _toggle;
    Ref<Graphic> _graphic;
    Ref<Image> _image;  // may be missing
    SpriteRef _active, _disabled;
};

/// Gives those that are on another colour. The toggles' changes are bound to `SetItems`.
class TogglesController : public Component {
public:
    static void Describe(Type<TogglesController>& type);

    void SetItems();

    void OnStart() override { SetItems(); }

private:
    std::vector<Ref<ToggleItem>> _items;
    Color _activeColor, _inactiveColor;
};

}  // namespace Corvane::Falvora::UI
