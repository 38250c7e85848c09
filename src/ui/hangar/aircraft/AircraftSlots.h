#pragma once

#include "ui/framework/popups/UIPopupsManager.h"
#include "ui/hangar/aircraft/AircraftSlotItem.h"

namespace Corvane::Falvora::UI {

/// The strip of aircraft along the foot of the hangar and of the shop. One of them at most is marked; a short strip
/// stands in the middle.
class AircraftSlots : public Component {
public:
    static void Describe(Type<AircraftSlots>& type);
    void Init(UIPopupsManager& popups) { _popups = &popups; }

    /// With `checkSelection` the cards mark the aircraft that stand in a kit.
    void ShowAircrafts(const ItemList<Aircraft>& aircrafts, bool checkSelection, bool showPrice);
    /// None if no card has that item key.
    AircraftSlotItem* GetItemByAircraftId(int key) const;
    /// Marks the card of this very aircraft, or none, and tells nobody.
    void SelectAircraft(const std::shared_ptr<Aircraft>& aircraft);
    void ScrollToSelected();
    /// Only asks; kits are bought in the lists of kits.
    void OnAddNewSlotClick();

    /// The player has chosen one that wasn't marked.
    Event<const std::shared_ptr<Aircraft>&> OnAircraftSelected;

private:
    void OnItemClicked(AircraftSlotItem& item);
    void Mark(AircraftSlotItem* item);

    Ref<ScrollView> _scroll;
    Ref<Rect> _content;
    Ref<AircraftSlotItem> _itemReference;
    std::vector<Ref<AircraftSlotItem>> _items;
    Ref<AircraftSlotItem> _selectedItem;
    UIPopupsManager* _popups = nullptr;
};

}  // namespace Corvane::Falvora::UI
