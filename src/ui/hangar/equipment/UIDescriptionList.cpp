#include "ui/hangar/equipment/UIDescriptionList.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/WeaponUiUtilities.h"

namespace Corvane::Falvora::UI {

void UIDescriptionItem::Describe(Type<UIDescriptionItem>& type) {
    type.Fields<&UIDescriptionItem::_icon, &UIDescriptionItem::_description>();
}

void UIDescriptionItem::Setup(const std::string& descriptionId, const ShopViewSettings& viewSettings) {
    _description->SetTerm(descriptionId);
    _icon->SetSprite(viewSettings.GetShopIcon(descriptionId));
}

void UIDescriptionList::Describe(Type<UIDescriptionList>& type) {
    type.Fields<&UIDescriptionList::_itemReference, &UIDescriptionList::_content>();
}

void UIDescriptionList::Init(ShopViewSettings& viewSettings, HangarController& hangarController) {
    _viewSettings = &viewSettings;
    _hangarController = &hangarController;
}

void UIDescriptionList::OnFrame() {
    const auto& aircraft = _hangarController->SelectedAircraft;
    if (!aircraft) return;
    const auto* content = aircraft->Weapons.Find(_hangarController->SelectedSlotId);
    if ((content ? content->get() : nullptr) == _currentWeapon.get()) return;

    _currentWeapon = content ? *content : nullptr;
    auto tags = _currentWeapon ? WeaponUiUtilities::GetTagsFor(*_currentWeapon) : std::vector<std::string_view>();
    auto items = SceneObjectUtils::SetElementList(int(tags.size()), _content.Get(), _itemReference.Get());
    for (size_t i = 0; i < tags.size(); ++i) items[i]->Setup(std::string(tags[i]), *_viewSettings);
}

}  // namespace Corvane::Falvora::UI
