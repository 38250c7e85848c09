#include "ui/hangar/aircraft/AircraftStoragePanel.h"

#include "data/items/ItemSlotIds.h"
#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/UiStateManager.h"
#include "ui/hangar/aircraft/AircraftSlots.h"
#include "ui/hangar/aircraft/AircraftsShopPanel.h"
#include "ui/hangar/equipment/UIEquipmentList.h"
#include "units/Unit.h"

namespace Corvane::Falvora::UI {

static constexpr float SkinImageDegrees = 45;
static constexpr int KitSlot = SlotRequests::AircraftSlotOfKit;

void AircraftStoragePanel::Describe(Type<AircraftStoragePanel>& type) {
    using Self = AircraftStoragePanel;
    type.Fields<&Self::_slots, &Self::_selectButton, &Self::_unselectButton, &Self::_equipmentList, &Self::_skinImage,
                &Self::_upgradeButton, &Self::_slotHeader, &Self::_aircraftControls, &Self::_noAircraftNotice>();
    type.Operations<&Self::OnSelectButtonClick, &Self::OnUnselectButtonClick, &Self::OnUpgradeButtonClick,
                    &Self::OnGadgetsButtonClick, &Self::OnVisualButtonClick, &Self::OnFreeViewButtonClick,
                    &Self::OpenAircraftsShop>();
}

void AircraftStoragePanel::Init(TablesManager& tablesManager) {
    _tablesManager = &tablesManager;
    _emptySkinImage = _skinImage->GetSprite();
}

void AircraftStoragePanel::Show(bool animated) {
    SetupAircraftStats();
    Base::Show(animated);
    _slots->OnAircraftSelected.Subscribe(this, &AircraftStoragePanel::OnAircraftSelected);
    _hangar->AircraftLoaded.Subscribe(this, &AircraftStoragePanel::OnAircraftLoaded);
    _profile->OnUpdated.Subscribe(this, &AircraftStoragePanel::OnProfileUpdated);
    _profileManager->OnItemUpdated.Subscribe(this, &AircraftStoragePanel::OnItemUpdated);
    _equipmentList->OnSlotSelected.Subscribe(this, &AircraftStoragePanel::OnSlotSelected);
    Fill();
}

void AircraftStoragePanel::Fill() {
    ItemList<Aircraft> aircrafts = _hangar->AircraftsForSelectedKit();
    std::shared_ptr<Aircraft> chosen = _hangar->SelectedAircraft;  // on which he has worked before a detour
    if (!std::ranges::count(aircrafts, chosen))
        chosen = _hangar->SelectedKit ? _hangar->SelectedKit->Aircraft : nullptr;
    if (!chosen && !aircrafts.empty()) chosen = aircrafts.front();
    _hangar->LoadAircraft(chosen);
    _slots->ShowAircrafts(aircrafts, true, false);
    _listed = std::move(aircrafts);
    _slotHeader->SetText(FormatText(Translate("UISlot"), _hangar->GetSlotNumber()));
    _aircraftControls->SetActive(chosen != nullptr);
    _noAircraftNotice->SetActive(!chosen);
    if (!chosen) return;

    _slots->SelectAircraft(chosen);
    _slots->ScrollToSelected();

    LookAtAircraft();
    _upgradeButton->Object().SetActive(_tablesManager->UpgradePointsTable().CheckGroupPoints(chosen->Group()));
    OnAircraftLoaded(*_hangar->CurrentUnit());
}

void AircraftStoragePanel::Hide(bool animated) {
    Base::Hide(animated);
    _slots->OnAircraftSelected.Unsubscribe(this, &AircraftStoragePanel::OnAircraftSelected);
    _hangar->AircraftLoaded.Unsubscribe(this, &AircraftStoragePanel::OnAircraftLoaded);
    _profile->OnUpdated.Unsubscribe(this, &AircraftStoragePanel::OnProfileUpdated);
    _profileManager->OnItemUpdated.Unsubscribe(this, &AircraftStoragePanel::OnItemUpdated);
    _equipmentList->OnSlotSelected.Unsubscribe(this, &AircraftStoragePanel::OnSlotSelected);
}

void AircraftStoragePanel::OnAircraftSelected(const std::shared_ptr<Aircraft>& aircraft) {
    _hangar->LoadAircraft(aircraft);
}

void AircraftStoragePanel::OnAircraftLoaded(Unit& unit) {
    if (_currentUnit)
        _currentUnit->EventsManager().OnModelUpdated.Unsubscribe(this, &AircraftStoragePanel::UpdateButtons);
    _currentUnit = &unit;
    unit.EventsManager().OnModelUpdated.Subscribe(this, &AircraftStoragePanel::UpdateButtons);
    UpdateButtons();
}

/// Over a slow line an aircraft is delivered when he has left the shop, or comes into a slot when he looks at another.
void AircraftStoragePanel::OnProfileUpdated() {
    _hangar->AircraftsForSelectedKit() == _listed ? UpdateButtons() : Fill();
}

void AircraftStoragePanel::UpdateButtons() {
    if (!_hangar->SelectedAircraft) return;
    bool isInKit = ShownAircraft().EquippedAt() > 0;
    _selectButton->SetActive(!isInKit);
    _unselectButton->SetActive(isInKit && _profile->Aircrafts().size() > 1);
    UpdateSkin();
}

void AircraftStoragePanel::UpdateSkin() {
    const Aircraft& aircraft = ShownAircraft();
    const auto* skin = aircraft.Cosmetics.Find(std::string(ItemSlotIds::PLANE_SKIN));
    bool isPainted = skin && *skin;
    _skinImage->SetSprite(isPainted ? (*skin)->GetIcon(aircraft, *_viewSettings) : _emptySkinImage);
    _skinImage->Object().SetLocalRotation(
        glm::angleAxis(glm::radians(isPainted ? SkinImageDegrees : 0), Vector3(0, 0, 1)));
    _skinImage->SetEnabled(_skinImage->GetSprite() != nullptr);
}

void AircraftStoragePanel::OnSelectButtonClick() {
    const auto& kit = _hangar->SelectedKit;
    if (!kit || _slotRequests->IsPending(kit->Id(), KitSlot)) return;
    const Aircraft& aircraft = ShownAircraft();
    TakeOutOfKit(aircraft);
    if (kit->Aircraft && kit->Aircraft->Id() != aircraft.Id()) TakeOutOfKit(*kit->Aircraft);
    _slotRequests->Send(kit->Id(), KitSlot, aircraft.Id());
    UpdateSkin();
}

void AircraftStoragePanel::OnUnselectButtonClick() {
    if (!_slotRequests->IsPending(ShownAircraft().EquippedAt(), KitSlot)) TakeOutOfKit(ShownAircraft());
}

void AircraftStoragePanel::TakeOutOfKit(const Aircraft& aircraft) {
    if (aircraft.EquippedAt() > 0) _slotRequests->Send(aircraft.EquippedAt(), KitSlot, aircraft.Id());
}

void AircraftStoragePanel::OnSlotSelected(const std::string& slotId) {
    if (_equipmentList->TargetAircraft() != _hangar->SelectedAircraft) return;  // the next one is still on its way
    _hangar->SelectedSlotId = slotId;
    _hangar->SelectedWeapon = nullptr;  // he hasn't chosen one for it yet
    Open(_hangar->GrabWeaponsForSelectedSlot().empty() ? UiPanel::WeaponShop : UiPanel::WeaponStorage);
}

void AircraftStoragePanel::OpenAircraftsShop() {
    _stateManager->GetPanel<AircraftsShopPanel>(UiPanel::AircraftShop)->SetOpenFromMenu(false);
    Open(UiPanel::AircraftShop);
}

Rect* AircraftStoragePanel::GetEmptySlotButton() const {
    for (auto& item : _equipmentList->EquipmentList())
        if (!item->GetWeapon()) return item->Get<Rect>();
    return nullptr;
}

void AircraftStoragePanel::ShowAircraftById(int key) {
    if (AircraftSlotItem* item = _slots->GetItemByAircraftId(key)) _slots->SelectAircraft(item->Aircraft());
}

}  // namespace Corvane::Falvora::UI
