/*
 * Builds a structure as a weapon with its own prefab folder and hitpoints.
 */
#include "data/items/Structure.h"

namespace Corvane::Falvora::Model {

Structure::Structure(std::shared_ptr<const StructureStaticData> staticData, std::shared_ptr<StructureData> dynamicData)
    : Weapon(std::move(staticData), std::move(dynamicData)) {
    // Replaces the weapon path that the base constructor has set.
    PrefabPath = "Dolls/Structures/" + ResourcesName();
}
int Structure::Hitpoints() const {
    return GetValue(static_cast<const StructureStaticData&>(*StaticData()).Hitpoints);
}

}  // namespace Corvane::Falvora::Model
