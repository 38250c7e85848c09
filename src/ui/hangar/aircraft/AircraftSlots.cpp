#include "ui/hangar/aircraft/AircraftSlots.h"

#include "engine/base/Log.h"
#include "engine/keeping/Localization.h"
#include "engine/scene/World.h"
#include "engine/ui/ScrollView.h"

namespace Corvane::Falvora::UI {

void AircraftSlots::Describe(Type<AircraftSlots>& type) {
    type.Fields<&AircraftSlots::_scroll, &AircraftSlots::_content, &AircraftSlots::_itemReference>();
    type.Operations<&AircraftSlots::OnAddNewSlotClick>();
}

void AircraftSlots::ShowAircrafts(const ItemList<Aircraft>& aircrafts, bool checkSelection, bool showPrice) {
    _itemReference->Object().SetActive(false);
    _selectedItem = nullptr;
    for (auto& item : std::exchange(_items, {})) item->Object().Destroy();
    for (auto& aircraft : aircrafts) {
        auto& item =
            GetWorld().Instantiate<AircraftSlotItem>(_itemReference->Object(), {.parent = &_content->Object()});
        item.Setup(aircraft, checkSelection, showPrice);
        item.Object().SetActive(true);
        item.OnClicked.Subscribe(this, &AircraftSlots::OnItemClicked);
        _items.push_back(&item);
    }
    _scroll->SetHorizontalPosition(0);
}

AircraftSlotItem* AircraftSlots::GetItemByAircraftId(int key) const {
    auto found = std::ranges::find(_items, key, [](auto& item) { return item->Aircraft()->Key(); });
    return found == _items.end() ? nullptr : found->Get();
}

void AircraftSlots::SelectAircraft(const std::shared_ptr<Aircraft>& aircraft) {
    auto found = std::ranges::find(_items, aircraft, &AircraftSlotItem::Aircraft);
    Mark(found == _items.end() ? nullptr : found->Get());
}

void AircraftSlots::ScrollToSelected() {
    if (_selectedItem) _scroll->ScrollTo(*_selectedItem->Get<Rect>());
}

void AircraftSlots::OnAddNewSlotClick() {
    _popups->Show(UiPanel::PopupSelection, Translate("MessageBuySlotHeader"), Translate("MessageBuySlot"),
                  {this, [] { Log::Error("Add new slot!"); }});
}

void AircraftSlots::OnItemClicked(AircraftSlotItem& item) {
    if (item.IsSelected) return;
    Mark(&item);
    OnAircraftSelected(item.Aircraft());
}

void AircraftSlots::Mark(AircraftSlotItem* item) {
    if (_selectedItem) _selectedItem->IsSelected = false;
    _selectedItem = item;
    if (item) item->IsSelected = true;
}

}  // namespace Corvane::Falvora::UI
