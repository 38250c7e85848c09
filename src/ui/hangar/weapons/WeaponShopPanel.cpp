#include "ui/hangar/weapons/WeaponShopPanel.h"

#include "engine/ui/Control.h"
#include "engine/ui/ScrollView.h"
#include "ui/framework/UiStateManager.h"
#include "ui/hangar/weapons/WeaponStoragePanel.h"
#include "ui/menu/store/BuyButton.h"

namespace Corvane::Falvora::UI {

void WeaponShopPanel::Describe(Type<WeaponShopPanel>& type) {
    using Self = WeaponShopPanel;
    type.Fields<&Self::_storageButton, &Self::_buyButton, &Self::_equipmentLimitReached, &Self::_slots,
                &Self::_scrollRect>();
    type.Operations<&Self::OpenStorage>();
}

void WeaponShopPanel::Init(ItemShopManager& itemShop, ITutorialTriggers& tutorialService) {
    _itemShop = &itemShop;
    _tutorialService = &tutorialService;
}

void WeaponShopPanel::OnCreate() {
    Base::OnCreate();
    _buyButton->OnOrdered.Subscribe(this, [this] { _orderedFor = {ShownAircraft().Id(), SelectedSlotId()}; });
    _buyButton->OnShopPurchase.Subscribe(this, &WeaponShopPanel::OnShopPurchase);
    _itemShop->OnShopPurchase.Subscribe(this, &WeaponShopPanel::OnWeaponBought);
}

void WeaponShopPanel::Show(bool animated) {
    SetupWeaponStats();
    Base::Show(animated);
    _storageButton->SetInteractable(!_hangar->GrabWeaponsForSelectedSlot().empty());
    LookAtSelectedCart();

    ItemList<Weapon> goods = Goods();
    std::shared_ptr<Weapon> chosen = Preselect(goods);
    _slots->CreateSlots(goods, false, true, true);
    _slots->SelectWeapon(chosen);
    _slots->ScrollToSelected();
    Offer(chosen);
    _slots->OnWeaponSelected.Subscribe(this, &WeaponShopPanel::OnWeaponSelected);
}

void WeaponShopPanel::Hide(bool animated) {
    const bool willComeBack = _stateManager->PreviousState() == Id;
    _lastSeenKey = willComeBack && _hangar->SelectedWeapon ? _hangar->SelectedWeapon->Key() : 0;
    ShownAircraft().RestoreOriginalWeapons();
    _slots->OnWeaponSelected.Unsubscribe(this, &WeaponShopPanel::OnWeaponSelected);
    Base::Hide(animated);
}

ItemList<Weapon> WeaponShopPanel::Goods() const {
    const std::vector<int>* keys = ShownAircraft().AllowedItemsPerSlots().Find(SelectedSlotId());
    if (!keys) return {};
    ItemList<Weapon> goods;
    for (auto& merchandise : _itemShop->GetAllWeaponMerchandises(*keys)) goods.push_back(merchandise.Item);
    return UIShopEquipmentSlots::Sorted(std::move(goods));
}

/// What he looked at before a detour, or else the first that he may buy.
std::shared_ptr<Weapon> WeaponShopPanel::Preselect(const ItemList<Weapon>& goods) const {
    auto found = std::ranges::find(goods, _lastSeenKey, &Weapon::Key);
    if (found == goods.end())
        found =
            std::ranges::find_if(goods, [this](auto& weapon) { return _hangar->CanBuyMoreForChosenAircraft(weapon); });
    if (found != goods.end()) return *found;
    return goods.empty() ? nullptr : goods.front();
}

void WeaponShopPanel::Offer(const std::shared_ptr<Weapon>& weapon) {
    ShownAircraft().SetTemporaryWeapon(weapon, SelectedSlotId());
    _hangar->SelectedWeapon = weapon;
    bool canBuy = _hangar->CanBuyMoreForChosenAircraft(weapon);
    _equipmentLimitReached->SetActive(weapon && !canBuy);
    _buyButton->Object().SetActive(canBuy);
    if (canBuy) _buyButton->Setup(weapon->Key(), true, ShownAircraft().Id());
}

void WeaponShopPanel::OnWeaponSelected(const std::shared_ptr<Weapon>& weapon) {
    Offer(weapon);
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::WeaponSelectedInShop, std::to_string(weapon->Key()));
}

void WeaponShopPanel::OnShopPurchase(const std::shared_ptr<ShopPurchaseData>& purchaseData) {
    if (!Shown()) return;  // the player hasn't waited for it
    _stateManager->GetPanel<WeaponStoragePanel>(UiPanel::WeaponStorage)->OnShopPurchase(*purchaseData);
    ReturnTo(UiPanel::WeaponStorage);
}

/// Wherever it was bought. What belongs to the aircraft for which he has bought it here goes into the slot that was
/// selected then: the line may have been away. All else goes into the one that is selected now, if that takes it.
void WeaponShopPanel::OnWeaponBought(const std::shared_ptr<ShopPurchaseData>& purchaseData) {
    const auto weapon = std::ranges::find(_profile->Weapons(), purchaseData->ItemId, &Weapon::Id);
    const auto owner = std::ranges::find(_profile->Aircrafts(), _orderedFor.aircraftId, &Aircraft::Id);
    if (weapon == _profile->Weapons().end()) return;
    const bool isOrdered =
        owner != _profile->Aircrafts().end() && (*weapon)->DynamicData()->BelongsTo(*(*owner)->DynamicData());
    if (!isOrdered && !std::ranges::count(_hangar->GrabWeaponsForSelectedSlot(), *weapon)) return;
    const Aircraft& aircraft = isOrdered ? **owner : ShownAircraft();
    const int* slotIndex = aircraft.SlotIndexes().Find(isOrdered ? _orderedFor.slotId : SelectedSlotId());
    bool isOwned = aircraft.Id() > 0;
    if (slotIndex && isOwned) _slotRequests->Fit(aircraft, *slotIndex, purchaseData->ItemId);
}

Rect* WeaponShopPanel::GetButtonByWeaponId(int weaponId) const {
    auto found = std::ranges::find(Items(), weaponId, [](auto& item) { return item->Weapon->Key(); });
    return found == Items().end() ? nullptr : (*found)->Get<Rect>();
}

Rect* WeaponShopPanel::GetConfirmBuyButton() const {
    return _buyButton->Get<Rect>();
}

void WeaponShopPanel::SkipNextBuyWeaponDialog() {
    _buyButton->SkipDialogOnce();
}

void WeaponShopPanel::SetScrollRectEnabled(bool isEnabled) {
    _scrollRect->SetEnabled(isEnabled);
}

}  // namespace Corvane::Falvora::UI
