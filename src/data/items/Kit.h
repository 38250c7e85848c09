#pragma once

#include "data/items/Aircraft.h"

namespace Corvane::Falvora::Model {

/// One of the player's places in the hangar, with the aircraft that stands there.
class Kit : public ItemModel {
public:
    Kit(std::shared_ptr<const KitStaticData> staticData, std::shared_ptr<DynamicItemData> dynamicData,
        ItemSet<Model::Aircraft> aircraftSet = nullptr);

    /// Finds out anew which aircraft it holds.
    void Update();
    void Update(std::shared_ptr<DynamicItemData> dynamicData);

    /// Another aircraft stands there, or none.
    Event<> OnUpdated;

    std::shared_ptr<Model::Aircraft> Aircraft;

private:
    void OnDataUpdated() { Update(); }

    ItemSet<Model::Aircraft> _aircraftSet;
    int _content = 0;  // id of the aircraft that the slot named last
};

}  // namespace Corvane::Falvora::Model
