#include "data/tables/AircraftTable.h"

#include "data/items/ItemSlotIds.h"
#include "engine/base/Log.h"

namespace Corvane::Falvora::Services {

AircraftTable::AircraftTable(IStaticDataAccessor& staticData, ItemKeyMapper& mapper, CosmeticsTable& cosmetics,
                             TrapTable& traps, WeaponTable& weapons)
    : ItemTable(staticData, &IStaticDataAccessor::Planes, mapper, TableId::Aircrafts),
      _weapons(weapons),
      _cosmetics(cosmetics),
      _traps(traps) {}

void AircraftTable::OnRegistered(const DefinitionRef& definition) {
    MaxMass = std::max(MaxMass, definition->Mass);
    for (auto& [slotId, keys] : definition->Slots) {
        if (!ItemSlotIds::IsWeaponSlot(slotId)) continue;
        for (int key : keys) {
            if (auto weapon = _weapons.GetStaticData(key)) {
                AllowedTypesPerSlots[definition->Key][slotId].insert(weapon->Type);
            } else {
                ReportMissingItem(key);
            }
        }
    }
    for (auto& [id, parameter] : definition->ParameterById) {
        float value = parameter->LastValue();
        float* maximum = MaxParameters.Find(id);
        MaxParameters[id] = maximum ? std::max(*maximum, value) : value;
    }
}

std::shared_ptr<Aircraft> AircraftTable::GetDefaultAircraft(const DefinitionRef& definition) const {
    auto aircraft = MakeItem<Aircraft>(AircraftData::DefaultSetup(definition, DefaultItemId));
    if (!aircraft) return nullptr;
    for (auto& [slotId, keys] : definition->Slots) {
        if (keys.empty() || _mapper.GetTableIdForItem(keys.front()) != TableId::Weapons) continue;
        aircraft->Weapons[slotId] = _weapons.GetDefaultWeapon(keys.front());
    }
    return aircraft;
}

std::shared_ptr<Aircraft> AircraftTable::GetDefaultAircraft(int key) const {
    DefinitionRef definition = GetStaticData(key);
    if (!definition) ReportMissingItem(key);
    return GetDefaultAircraft(definition);
}

std::shared_ptr<Aircraft> AircraftTable::GetDefaultAircraft(
    int key, const Dictionary<std::string, std::shared_ptr<Weapon>>& specificWeapons) const {
    auto aircraft = MakeItem<Aircraft>(MakeState<AircraftData>(key));
    if (!aircraft) return nullptr;
    Dictionary<std::string, int>& slots = aircraft->DynamicData()->Slots;
    slots.Clear();
    for (auto& [slotId, weapon] : specificWeapons) {
        aircraft->Weapons[slotId] = weapon;
        slots[slotId] = weapon ? weapon->Id() : 0;
    }
    return aircraft;
}

std::shared_ptr<Aircraft> AircraftTable::GetDefaultAircraft(const OfferItem& offer) const {
    auto aircraft = MakeItem<Aircraft>(MakeState<AircraftData>(offer.ItemKey));
    if (!aircraft) return nullptr;
    const std::vector<std::string>& slotIds = aircraft->StaticData()->SlotIds;
    for (size_t i = 0; i < offer.Slots.size(); i++) {
        if (offer.Slots[i].ItemKey == 0) continue;
        if (i < slotIds.size()) {
            PutOffered(*aircraft, offer.Slots[i], slotIds[i]);
        } else {
            Log::Error("Unexpected slot content");
        }
    }
    return aircraft;
}

void AircraftTable::PutOffered(Aircraft& aircraft, const OfferItem& content, const std::string& slotId) const {
    switch (_mapper.GetTableIdForItem(content.ItemKey)) {
        case TableId::Traps:
            return aircraft.SetTemporaryTrap(_traps.GetDefaultTrap(content.ItemKey));
        case TableId::Cosmetics:
            return aircraft.SetTemporaryCosmetic(_cosmetics.GetDefaultCosmetics(content.ItemKey), slotId);
        case TableId::Weapons:
            return aircraft.SetTemporaryWeapon(_weapons.GetDefaultWeapon(content.ItemKey), slotId);
        default:
            Log::Error("Unexpected slot content");
    }
}

}  // namespace Corvane::Falvora::Services
