#include "ui/hangar/aircraft/AircraftsShopPanel.h"

#include "engine/ui/Control.h"
#include "engine/ui/ScrollView.h"
#include "ui/framework/UiStateManager.h"
#include "ui/hangar/aircraft/AircraftSlots.h"
#include "ui/hangar/aircraft/SelectSlotPanel.h"
#include "ui/menu/store/BuyButton.h"

namespace Corvane::Falvora::UI {

void AircraftsShopPanel::Describe(Type<AircraftsShopPanel>& type) {
    using Self = AircraftsShopPanel;
    type.Fields<&Self::_slots, &Self::_storageButton, &Self::_buyButton, &Self::_scrollRect>();
    type.Operations<&Self::OpenHangar, &Self::OnFreeViewButtonClick>();
}

void AircraftsShopPanel::Init(ItemShopManager& itemShop, ITutorialTriggers& tutorialService,
                              ITutorialProgress& tutorialProgress) {
    _itemShop = &itemShop;
    _tutorialProgress = &tutorialProgress;
    _tutorialService = &tutorialService;
}

ItemList<Aircraft> AircraftsShopPanel::InShopOrder(std::vector<Merchandise<Aircraft>> goods) {
    std::ranges::stable_sort(goods, {}, [](const Merchandise<Aircraft>& good) {
        return std::tuple(good.Item->Tier(), good.Offer->Currency, good.Offer->Price, good.Item->Rarity(),
                          good.Item->Flag());
    });
    ItemList<Aircraft> aircrafts;
    for (auto& good : goods) aircrafts.push_back(good.Item);
    return aircrafts;
}

void AircraftsShopPanel::OnCreate() {
    Base::OnCreate();
    _aircrafts = InShopOrder(_itemShop->GetAllAircraftMerchandises());
    _profileManager->OnItemUpdated.Subscribe(this, &AircraftsShopPanel::OnItemUpdated);
    _profile->OnUpdated.Subscribe(this, &AircraftsShopPanel::OnProfileUpdated);
}

void AircraftsShopPanel::SetOpenFromMenu(bool isFromMenu) {
    _openFromMenu = isFromMenu;
    _selectedAircraft = nullptr;
}

void AircraftsShopPanel::Show(bool animated) {
    SetupAircraftStats();
    Base::Show(animated);
    _buyButton->OnShopPurchase.Subscribe(this, &AircraftsShopPanel::OnShopPurchase);
    _slots->OnAircraftSelected.Subscribe(this, &AircraftsShopPanel::OnAircraftSelected);
    _slots->ShowAircrafts(_aircrafts, false, true);
    LookAtAircraft();
    _buyButton->Object().SetActive(!_aircrafts.empty());
    if (!_aircrafts.empty()) SelectAircraft((_selectedAircraft ? _selectedAircraft : _aircrafts.front())->Key());
    _storageButton->SetInteractable(!_hangar->AircraftsForSelectedKit().empty());
}

void AircraftsShopPanel::Hide(bool animated) {
    Base::Hide(animated);
    _buyButton->OnShopPurchase.Unsubscribe(this, &AircraftsShopPanel::OnShopPurchase);
    _slots->OnAircraftSelected.Unsubscribe(this, &AircraftsShopPanel::OnAircraftSelected);
}

void AircraftsShopPanel::SelectAircraft(int key) {
    AircraftSlotItem* item = _slots->GetItemByAircraftId(key);
    if (!item) return;
    _slots->SelectAircraft(item->Aircraft());
    _slots->ScrollToSelected();
    OnAircraftSelected(item->Aircraft());
}

void AircraftsShopPanel::OnAircraftSelected(const std::shared_ptr<Aircraft>& aircraft) {
    _buyButton->Setup(aircraft->Key(), true);
    if (aircraft != _hangar->SelectedAircraft) _hangar->LoadAircraft(aircraft);  // or it would fade out and in again
    _selectedAircraft = aircraft;
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::AircraftSelectedInShop,
                                            std::to_string(aircraft->Key()));
}

void AircraftsShopPanel::OnShopPurchase(const std::shared_ptr<ShopPurchaseData>& purchase) {
    if (_openFromMenu) {
        const auto bought = std::ranges::find(_profile->Aircrafts(), purchase->ItemId, &Aircraft::Id);
        const Aircraft& shown = bought != _profile->Aircrafts().end() ? **bought : *_selectedAircraft;
        _stateManager->GetPanel<SelectSlotPanel>(UiPanel::SelectSlot)
            ->Setup(*purchase, _viewSettings->GetShopIcon(shown.ResourcesName()));
        return Open(UiPanel::SelectSlot);
    }
    _onItsWay = {purchase->ItemId, _hangar->SelectedKit};
    _slotRequests->Fit(*_hangar->SelectedKit, SlotRequests::AircraftSlotOfKit, purchase->ItemId);
}

void AircraftsShopPanel::OnItemUpdated(const std::shared_ptr<RawProfileItemData>& item) {
    if (item->Id == _onItsWay.aircraftId) OnArrived();
}

/// The line may have broken before the aircraft came into its slot, or before he heard of that.
void AircraftsShopPanel::OnProfileUpdated() {
    const auto bought = std::ranges::find(_profile->Aircrafts(), _onItsWay.aircraftId, &Aircraft::Id);
    if (bought == _profile->Aircrafts().end()) return;
    if ((*bought)->EquippedAt() > 0) return OnArrived();
    _slotRequests->Fit(*_onItsWay.kit, SlotRequests::AircraftSlotOfKit, _onItsWay.aircraftId);
}

void AircraftsShopPanel::OnArrived() {
    _onItsWay = {};
    if (Shown()) return ReturnTo(UiPanel::AircraftHangar);
    // A lesson waits for him there.
    if (!_tutorialProgress->IsTutorialCompleted()) _stateManager->ChangeState(UiPanel::AircraftHangar);
}

Rect* AircraftsShopPanel::GetBuyAircraftButton(int key) const {
    AircraftSlotItem* item = _slots->GetItemByAircraftId(key);
    return item ? item->Get<Rect>() : nullptr;
}

Rect* AircraftsShopPanel::GetConfirmBuyButton() const {
    return _buyButton->Get<Rect>();
}

void AircraftsShopPanel::SkipNextPurchaseConfirmation() {
    _buyButton->SkipDialogOnce();
}

void AircraftsShopPanel::SetScrollRectEnabled(bool isEnabled) {
    _scrollRect->SetEnabled(isEnabled);
}

}  // namespace Corvane::Falvora::UI
