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

void AircraftsShopPanel::Init(ItemShopManager& itemShop, ITutorialTriggers& tutorialService) {
    _itemShop = &itemShop;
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
    _profileManager->OnItemUpdated.Subscribe(this, &AircraftsShopPanel::OnItemUpdated);
    _profile->OnUpdated.Subscribe(this, &AircraftsShopPanel::OnProfileUpdated);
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
    _profileManager->OnItemUpdated.Unsubscribe(this, &AircraftsShopPanel::OnItemUpdated);
    _profile->OnUpdated.Unsubscribe(this, &AircraftsShopPanel::OnProfileUpdated);
    _lastPurchaseData = nullptr;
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
    _lastPurchaseData = purchase;
    if (_openFromMenu) {
        const auto bought = std::ranges::find(_profile->Aircrafts(), purchase->ItemId, &Aircraft::Id);
        const Aircraft& shown = bought != _profile->Aircrafts().end() ? **bought : *_selectedAircraft;
        _stateManager->GetPanel<SelectSlotPanel>(UiPanel::SelectSlot)
            ->Setup(*purchase, _viewSettings->GetShopIcon(shown.ResourcesName()));
        return Open(UiPanel::SelectSlot);
    }
    _slotRequests->Fit(*_hangar->SelectedKit, SlotRequests::AircraftSlotOfKit, purchase->ItemId);
}

void AircraftsShopPanel::OnItemUpdated(const std::shared_ptr<RawProfileItemData>& item) {
    if (_lastPurchaseData && item->Id == _lastPurchaseData->ItemId) ReturnTo(UiPanel::AircraftHangar);
}

/// It may sit in its slot already, if only the answer was lost.
void AircraftsShopPanel::OnProfileUpdated() {
    if (!_lastPurchaseData) return;
    const auto bought = std::ranges::find(_profile->Aircrafts(), _lastPurchaseData->ItemId, &Aircraft::Id);
    if (bought != _profile->Aircrafts().end() && (*bought)->EquippedAt() > 0) ReturnTo(UiPanel::AircraftHangar);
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
