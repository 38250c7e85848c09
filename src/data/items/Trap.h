#pragma once

#include "data/items/ItemModel.h"

namespace Corvane::Falvora::Model {

/// The decoys that an aircraft carries.
class Trap : public ItemModel {
public:
    Trap(std::shared_ptr<const TrapStaticData> staticData, std::shared_ptr<DynamicItemData> dynamicData)
        : ItemModel(std::move(staticData), std::move(dynamicData)) {}

    void Update(std::shared_ptr<TrapData> dynamicData) { SetDynamicData(std::move(dynamicData)); }

    int Count() const { return GetValue(Definition().Count); }
    float Chance() const { return GetValue(Definition().Chance); }
    float ReloadPeriod() const { return GetValue(Definition().ReloadPeriod); }

    /// Never raised: what a trap can do changes only between battles.
    Event<> OnUpdated;

private:
    const TrapStaticData& Definition() const { return static_cast<const TrapStaticData&>(*StaticData()); }
};

}  // namespace Corvane::Falvora::Model
