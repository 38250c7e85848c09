#include "ui/hangar/aircraft/SelectSlotPanel.h"

#include "engine/input/Input.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Image.h"
#include "ui/hangar/equipment/UIEquipmentListOffer.h"
#include "ui/menu/hub/KitsList.h"
#include "ui/menu/store/BuyButton.h"

namespace Corvane::Falvora::UI {

void SelectSlotPanel::Describe(Type<SelectSlotPanel>& type) {
    using Self = SelectSlotPanel;
    type.Fields<&Self::_buySlotPopup, &Self::_buySlotButton, &Self::_kitsList, &Self::_icon, &Self::_armament>();
    type.Operations<&Self::OnSelectButtonClick, &Self::Close, &Self::CloseKitPopup>();
}

void SelectSlotPanel::Init(UIPopupsManager& popups, ItemShopManager& itemShop, TablesManager& tablesManager) {
    _popups = &popups;
    _itemShop = &itemShop;
    _tablesManager = &tablesManager;
}

void SelectSlotPanel::Setup(const ShopPurchaseData& data, SpriteRef aircraftSprite) {
    _icon->SetSprite(std::move(aircraftSprite));
    _selectedAircraftId = data.ItemId;
    _selectedKit = _hangar->SelectedKit;
}

void SelectSlotPanel::OnStart() {
    _profileManager->OnUserItemsUpdated.Subscribe(this, &SelectSlotPanel::OnUserItemsUpdated);
    _slotRequests->OnFailed.Subscribe(this, &SelectSlotPanel::OnRequestsFailed);
    _profile->OnUpdated.Subscribe(this, &SelectSlotPanel::OnProfileUpdated);
    _kitsList->OnContentSelected.Subscribe(this, &SelectSlotPanel::OnKitSelected);
}

void SelectSlotPanel::Show(bool animated) {
    Base::Show(animated);
    _processingSlotChangeOperations = 0;
    CloseKitPopup();
    _kitsList->Setup();
    ShowArmament();
}

void SelectSlotPanel::Hide(bool animated) {
    Base::Hide(animated);
    const bool willComeBack = _stateManager->PreviousState() == Id;
    if (!willComeBack) _hangar->SelectedKit = _selectedKit;
}

/// The back key closes the offer of a kit like any other popup.
void SelectSlotPanel::OnFrame() {
    const bool isOnTop = _buySlotPopup->IsActiveSelf() && !_popups->AnyActivePopups();
    if (isOnTop && Input::Current().TakeBack()) CloseKitPopup();
}

void SelectSlotPanel::ShowArmament() {
    auto bought = std::ranges::find(_profile->Aircrafts(), _selectedAircraftId, &Aircraft::Id);
    bool isArmed = bought != _profile->Aircrafts().end() && (*bought)->HasWeapons();
    _armament->Object().SetActive(isArmed);
    if (!isArmed) return;
    WeaponSlotView::Contents carried;
    for (auto& [slotId, weapon] : (*bought)->Weapons)
        if (weapon) carried.Add(slotId, weapon);
    _armament->GenerateItems(**bought, carried, *_viewSettings, *_tablesManager, 0);
}

void SelectSlotPanel::OnKitSelected(const std::shared_ptr<Kit>& kit) {
    if (!kit) return OpenKitPurchase();
    _hangar->SelectedKit = kit;
}

void SelectSlotPanel::OpenKitPurchase() {
    auto merchandise = _itemShop->GetActualKitMerchandise();
    if (!merchandise || _itemShop->IsBuying(*merchandise->Offer)) return;  // he has just bought it
    if (int level = merchandise->Offer->RequiredLevel; _profile->Level() < level) {
        return _popups->Show(UiPanel::PopupMessage, Translate("UIWarning"),
                             Translate("UIRequiredLevel") + " " + std::to_string(level));
    }
    _buySlotPopup->SetActive(true);
    _buySlotButton->Setup(merchandise->Item->Key(), false, 0, {}, {this, &SelectSlotPanel::OnKitPurchase});
}

void SelectSlotPanel::OnKitPurchase(const std::shared_ptr<ShopPurchaseData>&) {
    CloseKitPopup();
    _kitsList->Setup();
}

void SelectSlotPanel::OnSelectButtonClick() {
    if (!Shown() || _processingSlotChangeOperations > 0) return;
    _selectedKit = _hangar->SelectedKit;
    int present = _selectedKit->Aircraft ? _selectedKit->Aircraft->Id() : 0;
    if (present == _selectedAircraftId) return Close();
    if (present > 0) Request(*_selectedKit, present);
    Request(*_selectedKit, _selectedAircraftId);
}

void SelectSlotPanel::Request(const Kit& kit, int aircraftId) {
    ++_processingSlotChangeOperations;
    _slotRequests->Send(kit.Id(), SlotRequests::AircraftSlotOfKit, aircraftId);
}

void SelectSlotPanel::OnUserItemsUpdated(const std::vector<std::shared_ptr<RawProfileItemData>>&) {
    if (_processingSlotChangeOperations > 0 && --_processingSlotChangeOperations == 0) Close();
}

/// It may sit in its slot already, if only the answer was lost.
void SelectSlotPanel::OnProfileUpdated() {
    auto bought = std::ranges::find(_profile->Aircrafts(), _selectedAircraftId, &Aircraft::Id);
    if (bought != _profile->Aircrafts().end() && (*bought)->EquippedAt() > 0) Close();
}

void SelectSlotPanel::Close() {
    if (!Shown() || _processingSlotChangeOperations > 0) return;
    _hangar->SelectedKit = _selectedKit;
    Open(UiPanel::MainMenu);
}

}  // namespace Corvane::Falvora::UI
