#pragma once

#include <memory>
#include <vector>

#include "data/definitions/AircraftStaticData.h"
#include "data/definitions/EquipmentStaticData.h"
#include "data/definitions/WeaponStaticData.h"
#include "data/tables/UpgradePoints.h"

namespace Corvane::Falvora::Model {

/// The server's item catalogue, sorted into kinds.
class StaticItemsData {
public:
    template <class T>
    using List = std::vector<std::shared_ptr<const T>>;

    /// Throws if an item can't be read.
    explicit StaticItemsData(const Json& data);

    List<WeaponStaticData> Rockets;
    List<WeaponStaticData> Guns;
    List<WeaponStaticData> Missiles;
    List<WeaponStaticData> Bombs;
    List<AircraftStaticData> Planes;
    List<CosmeticsStaticData> Cosmetics;
    List<StructureStaticData> Structures;
    List<AirDefenceStaticData> AirDefence;
    List<MothershipStaticData> Motherships;
    List<TrapStaticData> Traps;
    List<KitStaticData> Kits;
    List<Model::UpgradePoints> UpgradePoints;

private:
    void AddItem(const Json& item);
};

}  // namespace Corvane::Falvora::Model
