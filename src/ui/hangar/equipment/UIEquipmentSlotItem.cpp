/*
 * Fills one row from a slot: Setup keeps the weapon and the slot id, switches the parts that
 * depend on there being a weapon, and leaves the texts to ShowWeapon or ShowEmpty. A click goes to
 * the list given in Setup, which reads the slot id back from the row.
 */
#include "ui/hangar/equipment/UIEquipmentSlotItem.h"

#include "data/DisplayTexts.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/hangar/ItemLooks.h"
#include "ui/hangar/equipment/UIEquipmentView.h"

namespace Corvane::Falvora::UI {

void UIEquipmentSlotItem::Describe(Type<UIEquipmentSlotItem>& type) {
    using Self = UIEquipmentSlotItem;
    type.Fields<&Self::_itemName, &Self::_itemLevel, &Self::_itemDesc, &Self::_itemIcon, &Self::_rarity,
                &Self::_levelBackground, &Self::_iconSet, &Self::_emptySlotColor, &Self::_premiumBackground,
                &Self::_legendaryBackground, &Self::_emptyIcon>();
    type.Operations<&Self::OnClick>();
}

void UIEquipmentSlotItem::Setup(UIEquipmentView* list, const WeaponSlotView& slot,
                                const ShopViewSettings& viewSettings) {
    _eqipList = list;
    _weapon = slot.weapon;
    _slotId = slot.id;
    Object().SetName("Slot" + slot.id);
    _iconSet->Setup(slot.allowedTypes, viewSettings);
    // These are set for both cases, so a row that goes from a weapon to an empty slot drops the
    // icon and the level background.
    _emptyIcon->SetActive(!_weapon);
    _itemIcon->Object().SetActive(_weapon != nullptr);
    _levelBackground->SetEnabled(_weapon != nullptr);
    _weapon ? ShowWeapon(viewSettings) : ShowEmpty();
}

void UIEquipmentSlotItem::ShowWeapon(const ShopViewSettings& viewSettings) {
    _itemName->SetText(_weapon->Name());
    // Undoes the colour that ShowEmpty gives the name when the row was empty before.
    _itemName->SetColor(Color());
    _itemLevel->SetText(Utility::GetUpgradeLevelString(*_weapon));
    _itemDesc->SetText(ItemLooks::ShortDescriptionOf(*_weapon));
    if (SpriteRef icon = viewSettings.GetShopIcon(_weapon->ResourcesName())) _itemIcon->SetSprite(icon);
    ItemLooks::ShowRarity(*_rarity, _weapon->Rarity(), _premiumBackground, _legendaryBackground);
}

void UIEquipmentSlotItem::ShowEmpty() {
    _itemName->SetTerm("UIEmptySlot");
    _itemName->SetColor(_emptySlotColor);
    _itemLevel->SetText("");
    _itemDesc->SetText("");
    _rarity->Object().SetActive(false);
}

void UIEquipmentSlotItem::OnClick() {
    // The rows of an offer have no list.
    if (_eqipList) _eqipList->OnClickSelectSlot(*this);
}

}  // namespace Corvane::Falvora::UI
