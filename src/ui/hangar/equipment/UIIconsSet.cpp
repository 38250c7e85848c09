/*
 * Shows the weapon types that a slot allows: UIIconsSet sorts its own copy of them, picks the
 * layout by their number, and that layout fills its pictures.
 */
#include "ui/hangar/equipment/UIIconsSet.h"

#include "engine/ui/Image.h"

namespace Corvane::Falvora::UI {

void UIShopSlot::Describe(Type<UIShopSlot>& type) {
    type.Fields<&UIShopSlot::_weaponIcons>();
}

void UIShopSlot::Setup(const std::vector<WeaponType>& types, const ShopViewSettings& viewSettings) {
    // With two types and three pictures, the first two get a sprite and the third is turned off.
    for (size_t i = 0; i < _weaponIcons.size(); ++i) {
        _weaponIcons[i]->SetEnabled(i < types.size());
        if (i < types.size()) _weaponIcons[i]->SetSprite(viewSettings.GetShopWeaponIcon(types[i]));
    }
}

void UIIconsSet::Describe(Type<UIIconsSet>& type) {
    type.Fields<&UIIconsSet::_singleSlot, &UIIconsSet::_doubleSlot, &UIIconsSet::_tripleSlot>();
}

void UIIconsSet::Setup(std::vector<WeaponType> avaliableTypes, const ShopViewSettings& viewSettings) {
    std::ranges::sort(avaliableTypes);
    size_t count = avaliableTypes.size();
    // Other numbers than 1 and 2 take the triple layout; with 0 types its pictures are all off.
    Ref<UIShopSlot> fitting = count == 1 ? _singleSlot : count == 2 ? _doubleSlot : _tripleSlot;
    for (auto& layout : {_singleSlot, _doubleSlot, _tripleSlot}) layout->Object().SetActive(layout == fitting);
    fitting->Setup(avaliableTypes, viewSettings);
}

}  // namespace Corvane::Falvora::UI
