#include "ui/framework/widgets/TogglesController.h"

namespace Corvane::Falvora::UI {

void ToggleItem::Describe(Type<ToggleItem>& type) {
    using Self = ToggleItem;
    type.Fields<&Self::_toggle, &Self::_graphic, &Self::_image, &Self::_active, &Self::_disabled>();
}

void ToggleItem::SetGraphicColor(Color color) {
    _graphic->SetColor(color);
    if (_image) _image->SetSprite(IsActive() ? _active : _disabled);
}

void TogglesController::Describe(Type<TogglesController>& type) {
    using Self = TogglesController;
    type.Fields<&Self::_items, &Self::_activeColor, &Self::_inactiveColor>();
    type.Operations<&Self::SetItems>();
}

void TogglesController::SetItems() {
    for (auto& item : _items) item->SetGraphicColor(item->IsActive() ? _activeColor : _inactiveColor);
}

}  // namespace Corvane::Falvora::UI
