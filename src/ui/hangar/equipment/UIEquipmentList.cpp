/*
 * Gives each slot from the base view a row under its root, in the same order, and passes itself
 * along so that the row can report a click.
 */
#include "ui/hangar/equipment/UIEquipmentList.h"

#include "core/scene/SceneObjectUtils.h"

namespace Corvane::Falvora::UI {

void UIEquipmentList::Describe(Type<UIEquipmentList>& type) {
    type.Fields<&UIEquipmentList::_noItemsWarning, &UIEquipmentList::_eqipmentItemRef>();
}

void UIEquipmentList::ShowSlots(const std::vector<WeaponSlotView>& slots) {
    auto items = SceneObjectUtils::SetElementList(int(slots.size()), _equipmentRoot.Get(), _eqipmentItemRef.Get());
    _equipmentList.assign(items.begin(), items.end());
    for (size_t i = 0; i < slots.size(); ++i) items[i]->Setup(this, slots[i], *_viewSettings);
    // Also true for an empty list, so the warning shows when there are no slots at all.
    _noItemsWarning->SetActive(std::ranges::none_of(slots, [](auto& slot) { return slot.weapon != nullptr; }));
}

}  // namespace Corvane::Falvora::UI
