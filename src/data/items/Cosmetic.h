#pragma once

#include "data/items/ItemModel.h"

namespace Corvane::Falvora::Model {

class Aircraft;

/// An aircraft's skin, label or engine fire, or a missile's smoke.
class Cosmetic : public ItemModel {
public:
    Cosmetic(std::shared_ptr<const CosmeticsStaticData> staticData, std::shared_ptr<DynamicItemData> dynamicData)
        : ItemModel(std::move(staticData), std::move(dynamicData)) {}

    void Update() { OnUpdated(); }
    void Update(std::shared_ptr<DynamicItemData> dynamicData);

    const CosmeticsStaticData& CosmeticStaticData() const {
        return static_cast<const CosmeticsStaticData&>(*StaticData());
    }
    DynamicItemData& CosmeticDynamicData() const { return *DynamicData(); }

    CosmeticsType Type() const { return CosmeticStaticData().Type; }
    Model::Rarity Rarity() const { return StaticData()->Rarity; }
    /// The aircraft that it is made for.
    int TargetItemKey() const { return CosmeticStaticData().TargetItemKey; }
    int Level() const { return StaticData()->Tier; }

    /// What is left of its name without the aircraft's: "Crimson" of "Finch_Crimson".
    std::string GetSkinId(const Aircraft& aircraft) const;
    std::string GetLocalizedName(const Aircraft& aircraft) const;
    /// `settings` are the ShopViewSettings.
    template <class ViewSettings>
    auto GetIcon(const Aircraft& aircraft, ViewSettings& settings) const {
        return settings.GetCosmetics(GetSkinId(aircraft));
    }

    Event<> OnUpdated;
};

/// Where each kind is worn and what the menus call it.
namespace CosmeticsTypeMethods {
std::string GetSlotId(CosmeticsType type);
std::string GetLocalize(CosmeticsType type);
}  // namespace CosmeticsTypeMethods

}  // namespace Corvane::Falvora::Model
