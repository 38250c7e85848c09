#include "ui/hangar/weapons/UIShopEquipmentSlots.h"

#include "engine/scene/World.h"
#include "engine/ui/ScrollView.h"

namespace Corvane::Falvora::UI {

void UIShopEquipmentSlots::Describe(Type<UIShopEquipmentSlots>& type) {
    using Self = UIShopEquipmentSlots;
    type.Fields<&Self::_scroll, &Self::_content, &Self::_itemReference>();
}

void UIShopEquipmentSlots::Init(HangarController& hangar, ItemShopManager& itemShop, ShopViewSettings& viewSetting,
                                PlayerProfile& playerProfile) {
    _hangar = &hangar;
    _itemShop = &itemShop;
    _viewSettings = &viewSetting;
    _playerProfile = &playerProfile;
}

void UIShopEquipmentSlots::OnCreate() {
    _itemReference->OnClicked.Subscribe(this, &UIShopEquipmentSlots::OnItemClicked);
}

ItemList<Weapon> UIShopEquipmentSlots::Sorted(ItemList<Weapon> weapons) {
    std::ranges::stable_sort(weapons, {}, [](auto& weapon) { return std::pair(weapon->Tier(), weapon->Rarity()); });
    return weapons;
}

void UIShopEquipmentSlots::CreateSlots(const ItemList<Weapon>& actualList, bool showEmpty, bool checkLevel,
                                       bool checkFulfillment) {
    SelectItem(nullptr);
    for (auto& item : std::exchange(_items, {}))
        if (item != _itemReference) item->Object().Destroy();
    _itemReference->Setup(nullptr, false, false, false, nullptr, *_viewSettings);
    _itemReference->Object().SetActive(false);  // or its copies would keep the size that it has while it is chosen
    if (showEmpty) _items.push_back(_itemReference);

    auto fitted = _hangar->SelectedAircraft->GetWeapon(_hangar->SelectedSlotId);
    for (auto& weapon : actualList) {
        auto& item = GetWorld().Instantiate<Item>(_itemReference->Object(), {.parent = &_content->Object()});
        auto merchandise = _itemShop->GetMerchandise<Weapon>(weapon->Key());
        const ShopOffer* offer = merchandise ? merchandise->Offer.get() : nullptr;
        bool isLocked = checkLevel && offer && _playerProfile->Level() < offer->RequiredLevel;
        item.SetMaxedOut(checkFulfillment && !_hangar->CanBuyMoreForChosenAircraft(weapon));
        item.Setup(weapon, isLocked, !showEmpty, weapon == fitted, offer, *_viewSettings);
        item.Object().SetActive(true);
        item.OnClicked.Subscribe(this, &UIShopEquipmentSlots::OnItemClicked);
        _items.push_back(&item);
    }
    _itemReference->Object().SetActive(showEmpty);
    _scroll->SetHorizontalPosition(0);
}

void UIShopEquipmentSlots::SelectWeapon(const std::shared_ptr<Weapon>& weapon) {
    auto found = std::ranges::find(_items, weapon, &Item::Weapon);
    SelectItem(found == _items.end() ? nullptr : found->Get());
}

void UIShopEquipmentSlots::SelectItem(Item* item) {
    if (_selectedItem) _selectedItem->SetSelected(false);
    _selectedItem = item;
    if (item) item->SetSelected(true);
}

void UIShopEquipmentSlots::ScrollToSelected() {
    if (_selectedItem) _scroll->ScrollTo(*_selectedItem->Get<Rect>());
}

void UIShopEquipmentSlots::OnItemClicked(Item& item) {
    SelectItem(&item);
    OnWeaponSelected(item.Weapon);
}

}  // namespace Corvane::Falvora::UI
