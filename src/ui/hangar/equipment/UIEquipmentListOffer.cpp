/*
 * Lists the slots of an aircraft with the weapons that the caller passes in, not with those the
 * aircraft carries, and sets up one row for each.
 */
#include "ui/hangar/equipment/UIEquipmentListOffer.h"

#include "core/scene/SceneObjectUtils.h"

namespace Corvane::Falvora::UI {

void UIEquipmentListOffer::Describe(Type<UIEquipmentListOffer>& type) {
    type.Fields<&UIEquipmentListOffer::_equipmentRoot, &UIEquipmentListOffer::_eqipmentItemRef>();
}

void UIEquipmentListOffer::GenerateItems(const Aircraft& aircraft, const WeaponSlotView::Contents& weapons,
                                         const ShopViewSettings& viewSetting, const TablesManager& tablesManager,
                                         int offset) {
    auto slots = WeaponSlotView::ListOf(aircraft, weapons, tablesManager.AirctaftTable());
    auto rows =
        SceneObjectUtils::SetElementList(int(slots.size()), _equipmentRoot.Get(), _eqipmentItemRef.Get(), offset);
    // A row is a whole layout, so the item is looked up below it. It gets no list, which leaves
    // its click without effect.
    for (size_t i = 0; i < slots.size(); ++i)
        rows[i]->GetBelow<UIEquipmentSlotItem>()->Setup(nullptr, slots[i], viewSetting);
}

}  // namespace Corvane::Falvora::UI
