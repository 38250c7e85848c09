#pragma once

#include "data/items/Weapon.h"

namespace Corvane::Falvora::Model {

class AirDefence : public Weapon {
public:
    AirDefence(std::shared_ptr<const Model::AirDefenceStaticData> staticData,
               std::shared_ptr<AirDefenceData> dynamicData);

    const Model::AirDefenceStaticData& AirDefenceStaticData() const {
        return static_cast<const Model::AirDefenceStaticData&>(*StaticData());
    }
    int Hitpoints() const { return GetValue(AirDefenceStaticData().Hitpoints); }
    float ZenithAngleDegrees() const { return AirDefenceStaticData().ZenithAngle; }
};

}  // namespace Corvane::Falvora::Model
