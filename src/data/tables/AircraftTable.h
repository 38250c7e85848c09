#pragma once

#include <set>

#include "data/items/Aircraft.h"
#include "data/rewards/Reward.h"
#include "data/tables/EquipmentTables.h"
#include "data/tables/WeaponTable.h"

namespace Corvane::Falvora::Services {

class AircraftTable : public ItemTable<AircraftStaticData> {
public:
    AircraftTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper, CosmeticsTable& cosmetics, TrapTable& traps,
                  WeaponTable& weapons);

    /// With the first weapon that fits into each slot.
    std::shared_ptr<Aircraft> GetDefaultAircraft(const DefinitionRef& definition) const;
    std::shared_ptr<Aircraft> GetDefaultAircraft(int key) const;
    /// With these weapons by slot, and no others.
    std::shared_ptr<Aircraft> GetDefaultAircraft(
        int key, const Dictionary<std::string, std::shared_ptr<Weapon>>& specificWeapons) const;
    /// As it is offered.
    std::shared_ptr<Aircraft> GetDefaultAircraft(const OfferItem& offer) const;

    template <class Predicate>
    std::vector<DefinitionRef> GetAll(Predicate predicate) const {
        std::vector<DefinitionRef> found;
        for (auto& [key, definition] : Definitions()) {
            if (predicate(*definition)) found.push_back(definition);
        }
        return found;
    }

    // The highest values of all aircraft at their last levels, by which the menus scale their bars.
    float MaxMass = 0;
    Dictionary<ParameterId, float> MaxParameters;

    /// What kinds of weapons fit, by aircraft key and slot.
    Dictionary<int, Dictionary<std::string, std::set<WeaponType>>> AllowedTypesPerSlots;

private:
    void OnRegistered(const DefinitionRef& definition) override;
    void PutOffered(Aircraft& aircraft, const OfferItem& content, const std::string& slotId) const;

    WeaponTable& _weapons;
    CosmeticsTable& _cosmetics;
    TrapTable& _traps;
};

}  // namespace Corvane::Falvora::Services
