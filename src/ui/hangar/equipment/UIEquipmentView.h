#pragma once

#include "presentation/hangar/HangarController.h"
#include "ui/hangar/equipment/UIEquipmentSlotItem.h"

namespace Corvane::Falvora::UI {

/// Base of what shows the weapon slots of the aircraft in the hangar. While it is enabled it follows that aircraft.
class UIEquipmentView : public Component {
public:
    static void Describe(Type<UIEquipmentView>& type);
    void Init(ShopViewSettings& viewSettings, HangarController& hangar, AircraftTable& aircraftTable);

    void GenerateItems(const std::shared_ptr<Aircraft>& aircraft);
    /// As last drawn.
    const std::shared_ptr<Aircraft>& TargetAircraft() const { return _targetAircraft; }
    void OnClickSelectSlot(const UIEquipmentSlotItem& item) { OnSlotSelected(item.SlotId()); }

    Event<const std::string&> OnSlotSelected;
    Event<const std::shared_ptr<Aircraft>&> OnSlotsCreated;

    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual void ShowSlots(const std::vector<WeaponSlotView>& slots) = 0;

    Ref<SceneObject> _equipmentRoot;
    ShopViewSettings* _viewSettings = nullptr;

private:
    void Follow(Unit& unit);
    void StopFollowing(Unit& unit);
    void Redraw();

    std::shared_ptr<Aircraft> _targetAircraft;
    HangarController* _hangar = nullptr;
    AircraftTable* _aircraftTable = nullptr;
    Ref<Unit> _followedUnit;
};

}  // namespace Corvane::Falvora::UI
