#include "ui/hangar/weapons/WeaponStoragePanel.h"

#include "core/settings/PlayerPreferences.h"
#include "engine/keeping/Localization.h"
#include "engine/keeping/Preferences.h"
#include "engine/scene/World.h"
#include "ui/hangar/weapons/UIShopEquipmentSlots.h"

namespace Corvane::Falvora::UI {

static constexpr int HighestLevelOfNewcomers = 2;
static constexpr int NoWeapon = 0;  // in the place of an id

void WeaponStoragePanel::Describe(Type<WeaponStoragePanel>& type) {
    using Self = WeaponStoragePanel;
    type.Fields<&Self::_slots, &Self::_upgradeButton, &Self::_equipButton>();
    type.Operations<&Self::OpenShop, &Self::OpenUpgrade, &Self::CommitEquipping>();
}

void WeaponStoragePanel::Init(TablesManager& tablesManager, CoreSettings& coreSettings, UIPopupsManager& popups) {
    _tablesManager = &tablesManager;
    _coreSettings = &coreSettings;
    _popups = &popups;
}

void WeaponStoragePanel::Show(bool animated) {
    _profileManager->OnItemUpdated.Subscribe(this, &WeaponStoragePanel::OnItemUpdated);
    _slotRequests->OnFailed.Subscribe(this, &WeaponStoragePanel::OnRequestsFailed);
    _profile->OnUpdated.Subscribe(this, &WeaponStoragePanel::OnProfileUpdated);
    _slots->OnWeaponSelected.Subscribe(this, &WeaponStoragePanel::OnWeaponSelected);
    WarnOfChangedStorage();
    SetupWeaponStats();
    Base::Show(animated);
    const int bought = std::exchange(_lastShopPurchase, -1);
    const auto& worked = _hangar->SelectedWeapon;  // on which he has worked before a detour
    SetupStore(bought < 0 && worked ? worked->Id() : bought);
}

void WeaponStoragePanel::Hide(bool animated) {
    _profileManager->OnItemUpdated.Unsubscribe(this, &WeaponStoragePanel::OnItemUpdated);
    _slotRequests->OnFailed.Unsubscribe(this, &WeaponStoragePanel::OnRequestsFailed);
    _profile->OnUpdated.Unsubscribe(this, &WeaponStoragePanel::OnProfileUpdated);
    _slots->OnWeaponSelected.Unsubscribe(this, &WeaponStoragePanel::OnWeaponSelected);
    Base::Hide(animated);
    ShownAircraft().RestoreOriginalWeapons();
}

/// With these versions weapons began to belong to one aircraft. Who has played before hears of it, once.
void WeaponStoragePanel::WarnOfChangedStorage() {
    auto& flags = World::Need<Preferences>();
    if (flags.GetInt(PlayerPreferences::STORAGE_CHANGED_WARNING) != 0) return;
    flags.SetInt(PlayerPreferences::STORAGE_CHANGED_WARNING, 1);
    bool isNew = _coreSettings->Version == "0.3" || _coreSettings->Version == "0.4";
    if (isNew && _profile->Level() > HighestLevelOfNewcomers)
        _popups->Show(UiPanel::PopupMessage, Translate("UIWarning"), Translate("StorageChangedWarning"));
}

void WeaponStoragePanel::SetupStore(int chosenId) {
    Aircraft& aircraft = ShownAircraft();
    aircraft.RestoreOriginalWeapons();  // what he tries on would be missing from the list
    LookAtSelectedCart();
    _originalWeapon = aircraft.GetWeapon(SelectedSlotId());
    const ItemList<Weapon> weapons = UIShopEquipmentSlots::Sorted(_hangar->GrabWeaponsForSelectedSlot());
    const auto wanted = std::ranges::find(weapons, chosenId, &Weapon::Id);
    std::shared_ptr<Weapon> chosen = wanted != weapons.end() ? *wanted : _originalWeapon;
    if (chosenId == NoWeapon) chosen = nullptr;

    _slots->CreateSlots(weapons, true, false, false);
    _slots->SelectWeapon(chosen);
    _slots->ScrollToSelected();
    OnWeaponSelected(chosen);
}

void WeaponStoragePanel::OnItemUpdated(const std::shared_ptr<RawProfileItemData>& item) {
    // A free weapon is first bound to the aircraft; the next answer brings it into its slot.
    bool isOnItsWay = _originalWeapon && item->Id == _originalWeapon->Id() && item->EquippedAt == 0;
    if (isOnItsWay) return;
    // A late answer may be about another slot. What he has chosen for this one stays chosen.
    const auto& chosen = _hangar->SelectedWeapon;
    if (chosen == _originalWeapon) return SetupStore();
    SetupStore(chosen ? chosen->Id() : NoWeapon);
}

/// An answer may have been lost, and who equips the same weapon again would take it out.
void WeaponStoragePanel::OnProfileUpdated() {
    if (ReadySlotIndex() && ShownAircraft().GetWeapon(SelectedSlotId()) != _originalWeapon) SetupStore();
}

void WeaponStoragePanel::OnWeaponSelected(const std::shared_ptr<Weapon>& newWeapon) {
    _hangar->SelectedWeapon = newWeapon;
    ShownAircraft().SetTemporaryWeapon(newWeapon, SelectedSlotId());
    _equipButton->SetActive(newWeapon != _originalWeapon);
    _upgradeButton->SetActive(newWeapon && _tablesManager->UpgradePointsTable().CheckGroupPoints(newWeapon->Group()));
}

std::optional<int> WeaponStoragePanel::ReadySlotIndex() const {
    const int* index = ShownAircraft().SlotIndexes().Find(SelectedSlotId());
    if (!Shown() || !index || _slotRequests->IsPending(ShownAircraft().Id(), *index)) return std::nullopt;
    return *index;
}

void WeaponStoragePanel::CommitEquipping() {
    if (!ReadySlotIndex()) return;
    const std::shared_ptr<Weapon> weapon = _hangar->SelectedWeapon;
    if (!weapon || !weapon->IsFreeForEquip()) return EquipFinally(weapon);
    // While he reads that, a refused request may take his choice back.
    _popups->Show(UiPanel::PopupSelection, Translate("UIWarning"), Translate("InstallationWarning"),
                  {this, [this, weapon] { EquipFinally(weapon); }});
}

void WeaponStoragePanel::EquipFinally(const std::shared_ptr<Weapon>& weapon) {
    std::optional<int> slotIndex = ReadySlotIndex();
    if (!slotIndex || weapon == _originalWeapon) return;
    const Aircraft& aircraft = ShownAircraft();
    if (weapon && weapon->IsFreeForEquip()) {
        _profileManager->LockItemTo(aircraft.Id(), weapon->Id());
        weapon->SetLockTo(aircraft);
    }
    _slotRequests->Send(aircraft.Id(), *slotIndex, weapon ? weapon->Id() : 0);
    _originalWeapon = weapon;
    _slots->SelectWeapon(weapon);
    OnWeaponSelected(weapon);
}

}  // namespace Corvane::Falvora::UI
