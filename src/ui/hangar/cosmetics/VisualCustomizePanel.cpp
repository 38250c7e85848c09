#include "ui/hangar/cosmetics/VisualCustomizePanel.h"

#include "data/items/ItemSlotIds.h"
#include "data/shop/ShopPurchaseData.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Text.h"
#include "ui/hangar/cosmetics/PlaneSkinList.h"
#include "ui/hangar/cosmetics/UIVisualCustomizeTypeSelector.h"
#include "ui/hangar/cosmetics/Wardrobe.h"
#include "ui/menu/store/BuyButton.h"

namespace Corvane::Falvora::UI {

void VisualCustomizePanel::Describe(Type<VisualCustomizePanel>& type) {
    using Self = VisualCustomizePanel;
    type.Fields<&Self::_selectedItemName, &Self::_selectedItemDesc, &Self::_skinList, &Self::_noChoiceNotice,
                &Self::_buyButton, &Self::_itemList>();
}

void VisualCustomizePanel::Init(AnalyticsService& analytics, CosmeticsTable& cosmeticsTable,
                                ShopOfferTable& offerTable) {
    _analytics = &analytics;
    _cosmeticsTable = &cosmeticsTable;
    _offerTable = &offerTable;
}

void VisualCustomizePanel::OnValidate() {
    if (!_skinList) _skinList = Object().GetBelow<PlaneSkinList>(true);
}

void VisualCustomizePanel::Show(bool animated) {
    Base::Show(animated);
    _cartSystem->SetCartsHidden(true);
    _hangar->SelectedSlotId = ItemSlotIds::PLANE_SKIN;
    _skinList->OnContentSelected.Subscribe(this, &VisualCustomizePanel::ShowCosmetic);
    _buyButton->OnShopPurchase.Subscribe(this, &VisualCustomizePanel::OnShopPurchase);
    _profileManager->OnItemUpdated.Subscribe(this, &VisualCustomizePanel::OnItemUpdated);
    _slotRequests->OnFailed.Subscribe(this, &VisualCustomizePanel::CheckChoice);
    _profile->OnUpdated.Subscribe(this, &VisualCustomizePanel::CheckChoice);
    const auto tried = std::exchange(_lastTried, nullptr);
    if (tried && tried->TargetItemKey() == ShownAircraft().Key() && !Wardrobe::FindOwned(*_profile, tried->Key()))
        ShownAircraft().SetTemporaryCosmetic(tried, SelectedSlotId());
    UpdateContent();
}

void VisualCustomizePanel::Hide(bool animated) {
    Base::Hide(animated);
    _skinList->OnContentSelected.Unsubscribe(this, &VisualCustomizePanel::ShowCosmetic);
    _buyButton->OnShopPurchase.Unsubscribe(this, &VisualCustomizePanel::OnShopPurchase);
    _profileManager->OnItemUpdated.Unsubscribe(this, &VisualCustomizePanel::OnItemUpdated);
    _slotRequests->OnFailed.Unsubscribe(this, &VisualCustomizePanel::CheckChoice);
    _profile->OnUpdated.Unsubscribe(this, &VisualCustomizePanel::CheckChoice);
    _lastPurchase = nullptr;
    const bool willComeBack = _stateManager->PreviousState() == Id;
    if (willComeBack) _lastTried = Wardrobe::ShownIn(ShownAircraft(), std::string(ItemSlotIds::PLANE_SKIN));
    ShownAircraft().RestoreOriginalWeapons();
}

void VisualCustomizePanel::OnFrame() {
    if (!Shown()) return;
    for (auto& tab : _itemList) tab->UpdateItem();
    if (SelectedSlotId() != _previouslySelectedSlot) UpdateContent();
}

void VisualCustomizePanel::UpdateContent() {
    _previouslySelectedSlot = SelectedSlotId();
    bool showsSkins = SelectedSlotId() == ItemSlotIds::PLANE_SKIN;
    _skinList->Object().SetActive(showsSkins);
    _noChoiceNotice->SetActive(!showsSkins);
    if (showsSkins) _skinList->Setup();
    ShowCosmetic(Wardrobe::ShownIn(ShownAircraft(), SelectedSlotId()));
}

/// What he has chosen may have been refused, or put on though the answer was lost.
void VisualCustomizePanel::CheckChoice() {
    const int* slotIndex = ShownAircraft().SlotIndexes().Find(SelectedSlotId());
    if (slotIndex && !_slotRequests->IsPending(ShownAircraft().Id(), *slotIndex))
        ShowCosmetic(Wardrobe::ShownIn(ShownAircraft(), SelectedSlotId()));
}

void VisualCustomizePanel::ShowCosmetic(const std::shared_ptr<Cosmetic>& cosmetic) {
    const bool isFactoryPaint = !cosmetic && SelectedSlotId() == ItemSlotIds::PLANE_SKIN;
    std::string kind = Translate("UIEmptySlot"), name;
    if (cosmetic || isFactoryPaint) {
        kind = CosmeticsTypeMethods::GetLocalize(cosmetic ? cosmetic->Type() : CosmeticsType::PlaneSkin);
        name = cosmetic ? cosmetic->GetLocalizedName(ShownAircraft()) : Translate("UIFactoryPaint");
    }
    _selectedItemName->SetText(kind);
    _selectedItemDesc->SetText(name);

    bool isForSale = cosmetic && !Wardrobe::FindOwned(*_profile, cosmetic->Key());
    _buyButton->Object().SetActive(isForSale);
    if (isForSale) _buyButton->Setup(cosmetic->Key(), true, 0, name);
}

void VisualCustomizePanel::OnShopPurchase(const std::shared_ptr<ShopPurchaseData>& purchase) {
    const auto* content = _offerTable->OfferDataPerKey.Find(purchase->ItemKey);
    auto bought = content ? _cosmeticsTable->GetStaticData((*content)->ItemKey) : nullptr;
    const Aircraft& aircraft = ShownAircraft();
    const std::string slotId = bought ? CosmeticsTypeMethods::GetSlotId(bought->Type) : "";
    const int* slotIndex = aircraft.SlotIndexes().Find(slotId);
    const bool isMadeForIt = slotIndex && std::ranges::count(aircraft.AllowedItemsPerSlots().At(slotId), bought->Key);
    if (!isMadeForIt) return;  // over a slow line he may have gone on to another aircraft
    _lastPurchase = purchase;
    _buyButton->Object().SetActive(false);
    _analytics->EquipSkin(bought->Name, aircraft.Name());
    _slotRequests->Fit(aircraft, *slotIndex, purchase->ItemId);
}

void VisualCustomizePanel::OnItemUpdated(const std::shared_ptr<RawProfileItemData>& item) {
    if (!_lastPurchase || item->Id != _lastPurchase->ItemId) return;
    _lastPurchase = nullptr;
    _previouslySelectedSlot.clear();  // drawn in the next frame, when the aircraft's own update has come, too
}

}  // namespace Corvane::Falvora::UI
