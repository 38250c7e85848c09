#pragma once

#include "ui/hangar/equipment/UIEquipmentView.h"

namespace Corvane::Falvora::UI {

/// The weapon slots of the aircraft in the hangar, a row each, of which the player picks one.
class UIEquipmentList : public UIEquipmentView {
public:
    using Base = UIEquipmentView;
    static void Describe(Type<UIEquipmentList>& type);

    const std::vector<Ref<UIEquipmentSlotItem>>& EquipmentList() const { return _equipmentList; }

private:
    void ShowSlots(const std::vector<WeaponSlotView>& slots) override;

    Ref<SceneObject> _noItemsWarning;
    Ref<UIEquipmentSlotItem> _eqipmentItemRef;
    std::vector<Ref<UIEquipmentSlotItem>> _equipmentList;
};

}  // namespace Corvane::Falvora::UI
