#include "ui/hangar/HangarTypes.h"

#include "engine/scene/Template.h"
#include "ui/hangar/aircraft/AircraftSlotItem.h"
#include "ui/hangar/aircraft/AircraftSlots.h"
#include "ui/hangar/aircraft/AircraftStoragePanel.h"
#include "ui/hangar/aircraft/AircraftsShopPanel.h"
#include "ui/hangar/aircraft/SelectSlotPanel.h"
#include "ui/hangar/cosmetics/PlaneSkinItem.h"
#include "ui/hangar/cosmetics/PlaneSkinList.h"
#include "ui/hangar/cosmetics/UIVisualCustomizeTypeSelector.h"
#include "ui/hangar/cosmetics/VisualCustomizePanel.h"
#include "ui/hangar/equipment/UIDescriptionList.h"
#include "ui/hangar/equipment/UIEquipmentGrid.h"
#include "ui/hangar/equipment/UIEquipmentList.h"
#include "ui/hangar/equipment/UIEquipmentListOffer.h"
#include "ui/hangar/equipment/UIEquipmentSlotItem.h"
#include "ui/hangar/equipment/UIIconsSet.h"
#include "ui/hangar/settings/SettingsPanel.h"
#include "ui/hangar/settings/UILanguageItem.h"
#include "ui/hangar/settings/UISettingsControls.h"
#include "ui/hangar/settings/UISettingsGeneral.h"
#include "ui/hangar/settings/UISettingsLanguage.h"
#include "ui/hangar/settings/UISettingsServerChoice.h"
#include "ui/hangar/settings/UISettingsSlider.h"
#include "ui/hangar/settings/UISettingsSounds.h"
#include "ui/hangar/settings/UiServerOption.h"
#include "ui/hangar/statistics/AircraftStatsPanel.h"
#include "ui/hangar/statistics/UIStatSlider.h"
#include "ui/hangar/statistics/WeaponStatsPanel.h"
#include "ui/hangar/statistics/WeaponStatsWidget.h"
#include "ui/hangar/upgrades/AircraftUpgradePanel.h"
#include "ui/hangar/upgrades/ShopItem.h"
#include "ui/hangar/upgrades/UIUpgradeLevel.h"
#include "ui/hangar/upgrades/UiUpgradeGroupItem.h"
#include "ui/hangar/upgrades/UiUpgradeGroupSelector.h"
#include "ui/hangar/upgrades/UpgradePointsElement.h"
#include "ui/hangar/upgrades/UpgradePointsPurchasePanel.h"
#include "ui/hangar/upgrades/WeaponUpgradePanel.h"
#include "ui/hangar/weapons/UIShopEquipmentSlotItem.h"
#include "ui/hangar/weapons/UIShopEquipmentSlots.h"
#include "ui/hangar/weapons/WeaponShopPanel.h"
#include "ui/hangar/weapons/WeaponStoragePanel.h"

namespace Corvane::Falvora {

void AddHangarTypes() {
    KnownTypes::Add<AircraftSlotItem>();
    KnownTypes::Add<AircraftSlots>();
    KnownTypes::Add<AircraftStoragePanel>();
    KnownTypes::Add<AircraftsShopPanel>();
    KnownTypes::Add<SelectSlotPanel>();
    KnownTypes::Add<PlaneSkinItem>();
    KnownTypes::Add<PlaneSkinList>();
    KnownTypes::Add<UIVisualCustomizeTypeSelector>();
    KnownTypes::Add<VisualCustomizePanel>();
    KnownTypes::Add<UIDescriptionItem, UIDescriptionList>();
    KnownTypes::Add<UIEquipmentGrid>();
    KnownTypes::Add<UIEquipmentList>();
    KnownTypes::Add<UIEquipmentListOffer>();
    KnownTypes::Add<UIEquipmentSlotItem>();
    KnownTypes::Add<UIShopSlot, UIIconsSet>();
    KnownTypes::Add<SettingsPanel>();
    KnownTypes::Add<UILanguageItem>();
    KnownTypes::Add<UISettingsControls>();
    KnownTypes::Add<UISettingsGeneral>();
    KnownTypes::Add<UISettingsLanguage>();
    KnownTypes::Add<UISettingsServerChoice>();
    KnownTypes::Add<UISettingsSlider>();
    KnownTypes::Add<UISettingsSounds>();
    KnownTypes::Add<UiServerOption>();
    KnownTypes::Add<AircraftStatsPanel>();
    KnownTypes::Add<UIStatSlider>();
    KnownTypes::Add<WeaponStatsPanel>();
    KnownTypes::Add<WeaponStatsContainer, WeaponStatsWidget>();
    KnownTypes::Add<AircraftUpgradePanel>();
    KnownTypes::Add<ShopItem, ShopItemUpgradePoints>();
    KnownTypes::Add<UIUpgradeLevel>();
    KnownTypes::Add<UiUpgradeGroupItem>();
    KnownTypes::Add<UiUpgradeGroupSelector>();
    KnownTypes::Add<UpgradePointsElement>();
    KnownTypes::Add<UpgradePointsPurchasePanel>();
    KnownTypes::Add<WeaponUpgradePanel>();
    KnownTypes::Add<UIShopEquipmentSlotItem>();
    KnownTypes::Add<UIShopEquipmentSlots>();
    KnownTypes::Add<WeaponShopPanel>();
    KnownTypes::Add<WeaponStoragePanel>();
}

}  // namespace Corvane::Falvora
