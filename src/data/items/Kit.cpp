#include "data/items/Kit.h"

#include "data/items/ItemSlotIds.h"

namespace Corvane::Falvora::Model {

Kit::Kit(std::shared_ptr<const KitStaticData> staticData, std::shared_ptr<DynamicItemData> dynamicData,
         ItemSet<Model::Aircraft> aircraftSet)
    : ItemModel(std::move(staticData), dynamicData), _aircraftSet(std::move(aircraftSet)) {
    Update(std::move(dynamicData));
}

void Kit::Update() {
    bool isChanged = false;
    for (const std::string& slotId : StaticData()->SlotIds) {
        if (!ItemSlotIds::IsAircraftSlot(slotId)) continue;
        int content = ContentOf(slotId);
        if (content == (Aircraft ? Aircraft->Id() : 0)) continue;
        Aircraft = FindById(_aircraftSet, content);
        isChanged = true;
    }
    if (isChanged) OnUpdated();
}

void Kit::Update(std::shared_ptr<DynamicItemData> dynamicData) {
    DynamicData()->OnUpdated.Unsubscribe(this, &Kit::OnDataUpdated);
    SetDynamicData(std::move(dynamicData));
    DynamicData()->OnUpdated.Subscribe(this, &Kit::OnDataUpdated);
    Update();
}

}  // namespace Corvane::Falvora::Model
