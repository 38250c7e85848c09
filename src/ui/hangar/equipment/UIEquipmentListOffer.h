#pragma once

#include "data/tables/TablesManager.h"
#include "ui/hangar/equipment/UIEquipmentSlotItem.h"

namespace Corvane::Falvora::UI {

/// The weapon slots of an aircraft as an offer has filled them; they can only be looked at.
class UIEquipmentListOffer : public Component {
public:
    static void Describe(Type<UIEquipmentListOffer>& type);

    /// Each row stands `offset` further to the left than the one above.
    void GenerateItems(const Aircraft& aircraft, const WeaponSlotView::Contents& weapons,
                       const ShopViewSettings& viewSetting, const TablesManager& tablesManager, int offset);

private:
    Ref<SceneObject> _equipmentRoot;
    Ref<SceneObject> _eqipmentItemRef;  // a layout with a UIEquipmentSlotItem in it
};

}  // namespace Corvane::Falvora::UI
