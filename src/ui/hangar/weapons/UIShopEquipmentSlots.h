#pragma once

#include "presentation/hangar/HangarController.h"
#include "services/shop/ItemShopManager.h"
#include "ui/hangar/weapons/UIShopEquipmentSlotItem.h"

namespace Corvane::Falvora::UI {

/// The strip of weapons for the hangar's selected slot. Its template is also the card that empties the slot.
class UIShopEquipmentSlots : public Component {
public:
    using Item = UIShopEquipmentSlotItem;
    static void Describe(Type<UIShopEquipmentSlots>& type);
    void Init(HangarController& hangar, ItemShopManager& itemShop, ShopViewSettings& viewSetting,
              PlayerProfile& playerProfile);

    /// By tier and rarity; what is alike keeps its order.
    static ItemList<Weapon> Sorted(ItemList<Weapon> weapons);

    /// With `showEmpty` it begins with the empty card and shows no prices. `checkLevel` locks what the player can't buy
    /// yet, `checkFulfillment` greys what the aircraft has enough of.
    void CreateSlots(const ItemList<Weapon>& actualList, bool showEmpty, bool checkLevel, bool checkFulfillment);
    /// The card of this very weapon, or none.
    void SelectWeapon(const std::shared_ptr<Weapon>& weapon);
    void SelectItem(Item* item);
    void ScrollToSelected();

    Item* ItemReference() const { return _itemReference.Get(); }
    const std::vector<Ref<Item>>& Items() const { return _items; }
    Item* SelectedItem() const { return _selectedItem.Get(); }

    /// None for the empty card.
    Event<const std::shared_ptr<Weapon>&> OnWeaponSelected;

    void OnCreate() override;
    void OnEnable() override { ScrollToSelected(); }

private:
    void OnItemClicked(Item& item);

    Ref<ScrollView> _scroll;
    Ref<Rect> _content;
    Ref<Item> _itemReference, _selectedItem;
    std::vector<Ref<Item>> _items;

    ShopViewSettings* _viewSettings = nullptr;
    PlayerProfile* _playerProfile = nullptr;
    ItemShopManager* _itemShop = nullptr;
    HangarController* _hangar = nullptr;
};

}  // namespace Corvane::Falvora::UI
