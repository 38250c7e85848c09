#pragma once

#include "data/tables/TablesManager.h"
#include "ui/hangar/HangarPanel.h"

namespace Corvane::Falvora::UI {

class AircraftSlots;
class UIEquipmentList;

/// The player's own aircraft: he puts one into the selected kit, and goes on to its weapons, upgrades and paint.
class AircraftStoragePanel : public HangarPanel {
public:
    using Base = HangarPanel;
    static void Describe(Type<AircraftStoragePanel>& type);
    void Init(TablesManager& tablesManager);

    void Show(bool animated) override;
    void Hide(bool animated) override;

    /// Puts the shown aircraft into the selected kit, in place of the one that stands there.
    void OnSelectButtonClick();
    void OnUnselectButtonClick();
    void OnUpgradeButtonClick() { Open(UiPanel::AircraftUpgrade); }
    void OnGadgetsButtonClick() { Open(UiPanel::VisualCustomize); }
    void OnVisualButtonClick() { Open(UiPanel::VisualCustomize); }
    void OnFreeViewButtonClick() { Open(UiPanel::FreeLook); }
    void OpenAircraftsShop();

    // For the tutorial.
    /// None if all slots hold a weapon.
    Rect* GetEmptySlotButton() const;
    Rect* GetUpgradeButton() const { return _upgradeButton.Get(); }
    /// Only marks its card.
    void ShowAircraftById(int key);

private:
    void Fill();
    void OnAircraftSelected(const std::shared_ptr<Aircraft>& aircraft);
    void OnAircraftLoaded(Unit& unit);
    void OnItemUpdated(const std::shared_ptr<RawProfileItemData>&) { OnProfileUpdated(); }
    void OnProfileUpdated();
    void OnSlotSelected(const std::string& slotId);
    void UpdateButtons();
    void UpdateSkin();
    void TakeOutOfKit(const Aircraft& aircraft);

    Ref<AircraftSlots> _slots;
    Ref<SceneObject> _selectButton, _unselectButton;
    Ref<UIEquipmentList> _equipmentList;
    Ref<Image> _skinImage;
    Ref<Rect> _upgradeButton;
    Ref<Text> _slotHeader;
    Ref<SceneObject> _aircraftControls, _noAircraftNotice;  // the latter while all his aircraft stand in other kits

    ItemList<Aircraft> _listed;
    Ref<Unit> _currentUnit;  // whose changes it follows
    SpriteRef _emptySkinImage;
    TablesManager* _tablesManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
