#pragma once

#include "ui/hangar/equipment/UIIconsSet.h"
#include "ui/hangar/equipment/WeaponSlotView.h"

namespace Corvane::Falvora::UI {

class UIEquipmentView;

/// One weapon slot in a list: what it holds, and what it would take.
class UIEquipmentSlotItem : public Component {
public:
    static void Describe(Type<UIEquipmentSlotItem>& type);

    /// Without a list it can only be looked at.
    void Setup(UIEquipmentView* list, const WeaponSlotView& slot, const ShopViewSettings& viewSettings);
    /// None if it is empty.
    const std::shared_ptr<Weapon>& GetWeapon() const { return _weapon; }
    const std::string& SlotId() const { return _slotId; }
    void OnClick();

private:
    void ShowWeapon(const ShopViewSettings& viewSettings);
    void ShowEmpty();

    Ref<Text> _itemName, _itemLevel, _itemDesc;
    Ref<Image> _itemIcon, _rarity, _levelBackground;
    Ref<UIIconsSet> _iconSet;
    Color _emptySlotColor;
    SpriteRef _premiumBackground, _legendaryBackground;
    Ref<SceneObject> _emptyIcon;

    Ref<UIEquipmentView> _eqipList;
    std::shared_ptr<Weapon> _weapon;
    std::string _slotId;
};

}  // namespace Corvane::Falvora::UI
