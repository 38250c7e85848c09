/*
 * Keeps a kit's aircraft in step with the id in its aircraft slot. A new state and a change within
 * the state both lead to the same lookup.
 */
#include "data/items/Kit.h"

#include <utility>

#include "data/items/ItemSlotIds.h"

namespace Corvane::Falvora::Model {

Kit::Kit(std::shared_ptr<const KitStaticData> staticData, std::shared_ptr<DynamicItemData> dynamicData,
         ItemSet<Model::Aircraft> aircraftSet)
    : ItemModel(std::move(staticData), dynamicData), _aircraftSet(std::move(aircraftSet)) {
    // Subscribes as well; the Unsubscribe in there has nothing to remove yet.
    Update(std::move(dynamicData));
}

void Kit::Update() {
    bool isChanged = false;
    for (const std::string& slotId : StaticData()->SlotIds) {
        if (!ItemSlotIds::IsAircraftSlot(slotId)) continue;
        int content = ContentOf(slotId);
        bool isKnown = std::exchange(_content, content) == content;
        // Id 0 means an empty place, which matches holding no aircraft.
        if (content == (Aircraft ? Aircraft->Id() : 0)) continue;
        auto aircraft = FindById(_aircraftSet, content);
        if (isKnown && aircraft == Aircraft) continue;  // still not among the player's aircraft
        Aircraft = std::move(aircraft);
        isChanged = true;
    }
    if (isChanged) OnUpdated();
}

void Kit::Update(std::shared_ptr<DynamicItemData> dynamicData) {
    // Must come before the state is swapped, or the old one would go on calling this kit.
    DynamicData()->OnUpdated.Unsubscribe(this, &Kit::OnDataUpdated);
    SetDynamicData(std::move(dynamicData));
    DynamicData()->OnUpdated.Subscribe(this, &Kit::OnDataUpdated);
    Update();
}

}  // namespace Corvane::Falvora::Model
