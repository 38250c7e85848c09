#include "data/items/AirDefence.h"

namespace Corvane::Falvora::Model {

AirDefence::AirDefence(std::shared_ptr<const Model::AirDefenceStaticData> staticData,
                       std::shared_ptr<AirDefenceData> dynamicData)
    : Weapon(std::move(staticData), std::move(dynamicData)) {
    PrefabPath = "Dolls/AirDefence/" + ResourcesName();
}

}  // namespace Corvane::Falvora::Model
