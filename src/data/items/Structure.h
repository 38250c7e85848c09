#pragma once

#include "data/items/Weapon.h"

namespace Corvane::Falvora::Model {

/// A gun that stands on a mothership or on a map.
class Structure : public Weapon {
public:
    Structure(std::shared_ptr<const StructureStaticData> staticData, std::shared_ptr<StructureData> dynamicData);
    int Hitpoints() const;
};

}  // namespace Corvane::Falvora::Model
