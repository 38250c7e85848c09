#include "data/items/Cosmetic.h"

#include "data/items/Aircraft.h"
#include "data/items/ItemSlotIds.h"
#include "engine/base/Log.h"
#include "engine/keeping/Localization.h"

namespace Corvane::Falvora::Model {

void Cosmetic::Update(std::shared_ptr<DynamicItemData> dynamicData) {
    SetDynamicData(std::move(dynamicData));
    OnUpdated();
}

std::string Cosmetic::GetSkinId(const Aircraft& aircraft) const {
    std::string skin = ResourcesName();
    std::string prefix = aircraft.ResourcesName() + "_";
    for (size_t at = skin.find(prefix); at != std::string::npos; at = skin.find(prefix, at)) {
        skin.erase(at, prefix.size());
    }
    return skin;
}

std::string Cosmetic::GetLocalizedName(const Aircraft& aircraft) const {
    return Translate("Cosmetics/" + GetSkinId(aircraft));
}

std::string CosmeticsTypeMethods::GetSlotId(CosmeticsType type) {
    switch (type) {
        case CosmeticsType::PlaneSkin:
            return std::string(ItemSlotIds::PLANE_SKIN);
        case CosmeticsType::PlaneLabel:
            return std::string(ItemSlotIds::PLANE_LABEL);
        case CosmeticsType::EngineFire:
            return std::string(ItemSlotIds::ENGINE_FIRE);
        case CosmeticsType::RocketSmoke:
            return std::string(ItemSlotIds::ROCKET_SMOKE);
    }
    Log::Error("There is no ID " + EnumToText(type));
    return {};
}

std::string CosmeticsTypeMethods::GetLocalize(CosmeticsType type) {
    switch (type) {
        case CosmeticsType::PlaneSkin:
            return Translate("UICustomizeColor");
        case CosmeticsType::PlaneLabel:
            return Translate("UICustomizeDecals");
        case CosmeticsType::EngineFire:
            return Translate("UICustomizeEngineFire");
        case CosmeticsType::RocketSmoke:
            return Translate("UICustomizeMissileSmoke");
    }
    return {};
}

}  // namespace Corvane::Falvora::Model
