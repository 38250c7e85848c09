#include "ui/hangar/equipment/UIEquipmentGrid.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void UIEquipmentGrid::Describe(Type<UIEquipmentGrid>& type) {
    using Self = UIEquipmentGrid;
    type.Fields<&Self::_iconItemRef, &Self::_aircraftDescription, &Self::_weaponList, &Self::_scrollRect>();
}

void UIEquipmentGrid::ShowSlots(const std::vector<WeaponSlotView>& slots) {
    auto sets = SceneObjectUtils::SetElementList(int(slots.size()), _equipmentRoot.Get(), _iconItemRef.Get());
    _equipmentList.assign(sets.begin(), sets.end());
    std::string names;
    for (size_t i = 0; i < slots.size(); ++i) {
        sets[i]->Setup(slots[i].allowedTypes, *_viewSettings);
        if (slots[i].weapon) names += (names.empty() ? "" : ", ") + slots[i].weapon->Name();
    }
    _weaponList->SetText(names);
    _aircraftDescription->SetText(TargetAircraft()->LongDescription());
    _scrollRect->SetVerticalPosition(1);
}

}  // namespace Corvane::Falvora::UI
