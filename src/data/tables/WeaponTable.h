#pragma once

#include "data/items/Weapon.h"
#include "data/rewards/Reward.h"
#include "data/tables/ItemTable.h"

namespace Corvane::Falvora::Services {

class WeaponTable : public ItemTable<WeaponStaticData> {
public:
    using MaxPerBehaviour = Dictionary<ProjectileBehaviourType, float>;

    WeaponTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper);
    void Initialize() override;

    std::shared_ptr<Weapon> GetWeapon(std::shared_ptr<WeaponData> data) const;
    std::shared_ptr<Weapon> GetDefaultWeapon(int key) const;
    std::shared_ptr<Weapon> GetDefaultWeapon(const OfferItem& offer) const;
    const std::vector<DefinitionRef>& GetWeaponsOfType(WeaponType type) const;

    // The highest values of all weapons at their last levels, by which the menus scale their bars.
    Dictionary<ParameterId, MaxPerBehaviour> MaxParameters;
    MaxPerBehaviour MaxDps;
    MaxPerBehaviour MaxMass;
    MaxPerBehaviour MaxFireDelay;  // in shots a second

private:
    void OnRegistered(const DefinitionRef& definition) override;

    Dictionary<WeaponType, std::vector<DefinitionRef>> _weaponsByType;
};

}  // namespace Corvane::Falvora::Services
