#include "ui/battle/controls/WeaponSelectorButton.h"

#include "data/items/ItemSlotIds.h"
#include "engine/input/Input.h"
#include "engine/ui/Control.h"
#include "engine/ui/Text.h"
#include "ui/battle/controls/ScreenMirroring.h"
#include "ui/framework/ShopViewSettings.h"
#include "ui/framework/UiStateManager.h"
#include "units/inventory/UnitInventory.h"

namespace Corvane::Falvora::UI {

void WeaponSelectorButton::Describe(Type<WeaponSelectorButton>& type) {
    using Self = WeaponSelectorButton;
    type.Fields<&Self::_currentWeaponButton, &Self::_onSelectionHideList, &Self::_onSelectionShowList, &Self::_selector,
                &Self::_tutorialBlinker>();
    type.Operations<&Self::ChangeSelectionState>();
}

void WeaponSelectorButton::Init(BattleUnitsHolder& unitsHolder, ShopViewSettings& shopViewSettings,
                                UiStateManager& stateManager) {
    _shopViewSettings = &shopViewSettings;
    _stateManager = &stateManager;
    for (WeaponSelectorSlot* slot : _selector->Object().GetAllBelow<WeaponSelectorSlot>(true)) _slots.push_back(slot);

    unitsHolder.OnPlayerUpdated.Subscribe(this, &WeaponSelectorButton::OnPlayerUpdated);
    if (Unit* player = unitsHolder.Player()) OnPlayerUpdated(nullptr, *player);
    if (IsStickOnTheRight()) MoveToTheLeft();
}

void WeaponSelectorButton::MoveToTheLeft() {
    TurnOver(_selector->Object());
    _selector->SetAnchoredPosition({-60, 0});
    for (auto& slot : _slots) TurnOver(slot->WeaponCount->Object());
}

void WeaponSelectorButton::OnStart() {
    _input = &Input::Current();
    for (auto& slot : _slots) slot->SlotSelected.Subscribe(this, &WeaponSelectorButton::SelectWeaponInSlot);
    for (UiPanel id : {UiPanel::Throlette, UiPanel::ViewControl})
        if (_stateManager->HasPanel(id)) _coveredPanels.push_back(&_stateManager->GetPanel(id));
    _changeStateLocked = false;
    SetBlinkerActive(false);
}

void WeaponSelectorButton::OnPlayerUpdated(Unit*, Unit& current) {
    _unit = &current;
    _avaliableWeapons = 0;
    for (auto& slot : _slots) slot->Setup("", nullptr, *_shopViewSettings, nullptr);

    auto next = _slots.begin();
    for (const auto& [slotId, weapon] : current.AircraftData()->Profile()->Weapons) {
        if (next == _slots.end()) break;
        if (!ItemSlotIds::IsWeaponSlot(slotId) || slotId == ItemSlotIds::CANNON) continue;
        (*next++)->Setup(slotId, weapon, *_shopViewSettings, &current);
        if (weapon) _avaliableWeapons++;
    }
    _currentWeaponButton->Object().SetActive(_avaliableWeapons > 0);
}

// ---- choosing ----

void WeaponSelectorButton::ChangeSelectionState(bool on) {
    if (_changeStateLocked) return;

    for (auto& object : _onSelectionHideList) object->SetActive(!on);
    for (auto& panel : _coveredPanels)
        if (panel->Shown()) panel->Object().SetActive(!on);
    for (auto& object : _onSelectionShowList) object->SetActive(on);
    if (_avaliableWeapons == 0) _currentWeaponButton->Object().SetActive(false);
}

bool WeaponSelectorButton::IsSelectorActive() const {
    return _selector->Object().IsActiveSelf();
}

void WeaponSelectorButton::SelectWeaponInSlot(const std::string& slotId) {
    if (!_unit || !_unit->Parts().Inventory) return;

    StatusData::WeaponRef chosen;
    for (const auto& [weapon, status] : _unit->Data()->Status().WeaponStatus)
        if (!chosen && status && status->SlotId == slotId) chosen = weapon;
    _unit->Parts().Inventory->SelectSecondaryWeapon(chosen);
    OnWeaponSlotSelected(slotId);
}

void WeaponSelectorButton::OnFrame() {
    if (!_unit) return;
    ShowSlots(_unit->Data()->Status());
    ReadKeys();
}

void WeaponSelectorButton::ShowSlots(const StatusData& status) {
    for (const auto& [weapon, mounted] : status.WeaponStatus) {
        if (!mounted) continue;
        const auto slot =
            std::ranges::find(_slots, mounted->SlotId, [](auto& each) -> auto& { return each->SlotId(); });
        if (slot == _slots.end()) continue;
        (*slot)->SetSelection(weapon == status.SecondaryWeapon());
        (*slot)->SetWeaponCount(mounted->TotalAmmo());
    }
}

/// Once for each press: choosing lets go of the trigger, and clicks.
void WeaponSelectorButton::ReadKeys() {
    using namespace ItemSlotIds;
    static const std::pair<NameId, std::string_view> Keys[] = {{"Secondary1", WEAPON_1}, {"Secondary2", WEAPON_2},
                                                               {"Secondary3", WEAPON_3}, {"Secondary4", WEAPON_4},
                                                               {"Secondary5", WEAPON_5}, {"Special", SPECIAL}};
    for (const auto& [button, slotId] : Keys) {
        if (!_input->WentDown(button)) continue;
        SelectWeaponInSlot(std::string(slotId));
        if (IsSelectorActive()) ChangeSelectionState(false);  // as after a press on the slot
    }
}

}  // namespace Corvane::Falvora::UI
