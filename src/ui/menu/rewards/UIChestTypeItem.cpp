/*
 * Draws a chest button's name, count and highlight, and passes a press to the ChestPanel above it
 * in the scene. The panel gets the button itself and can read its ChestTemplate to learn the kind.
 */
#include "ui/menu/rewards/UIChestTypeItem.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/menu/rewards/ChestPanel.h"

namespace Corvane::Falvora::UI {

void UIChestTypeItem::Describe(Type<UIChestTypeItem>& type) {
    using Self = UIChestTypeItem;
    type.Fields<&Self::_chestType, &Self::_chestCount, &Self::_icon, &Self::_selection>();
    type.Operations<&Self::OnClick>();
}

void UIChestTypeItem::Setup(const std::string& chestName, int count, bool current) {
    constexpr Color Black{0, 0, 0, 1}, White{1, 1, 1, 1};
    _chestType->SetText(chestName);
    _chestType->SetColor(current ? Black : White);
    _chestCount->SetText("x" + std::to_string(count));
    _selection->Select(current);
}

void UIChestTypeItem::SetIcon(SpriteRef icon) {
    _icon->SetSprite(std::move(icon));
}

void UIChestTypeItem::OnClick() {
    // The panel is looked up at each press, so the button must sit somewhere beneath a ChestPanel.
    Object().GetAbove<ChestPanel>()->OpenChestByType(*this);
}

}  // namespace Corvane::Falvora::UI
