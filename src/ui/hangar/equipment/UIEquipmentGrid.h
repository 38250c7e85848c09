#pragma once

#include "ui/hangar/equipment/UIEquipmentView.h"

namespace Corvane::Falvora::UI {

/// The aircraft in the hangar at a glance: what it is like, what its slots take, and which weapons it carries.
class UIEquipmentGrid : public UIEquipmentView {
public:
    using Base = UIEquipmentView;
    static void Describe(Type<UIEquipmentGrid>& type);

    const std::vector<Ref<UIIconsSet>>& EquipmentList() const { return _equipmentList; }

private:
    void ShowSlots(const std::vector<WeaponSlotView>& slots) override;

    Ref<UIIconsSet> _iconItemRef;
    Ref<Text> _aircraftDescription, _weaponList;
    Ref<ScrollView> _scrollRect;
    std::vector<Ref<UIIconsSet>> _equipmentList;
};

}  // namespace Corvane::Falvora::UI
