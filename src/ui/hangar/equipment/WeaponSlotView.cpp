/*
 * Builds the list in a fixed order by looking up each known slot id in the weapons, whatever order
 * the dictionary has.
 */
#include "ui/hangar/equipment/WeaponSlotView.h"

namespace Corvane::Falvora::UI {

std::vector<WeaponSlotView> WeaponSlotView::ListOf(const Aircraft& aircraft, const Contents& weapons,
                                                   const AircraftTable& table) {
    const auto* typesPerSlot = table.AllowedTypesPerSlots.Find(aircraft.Key());
    std::vector<WeaponSlotView> slots;
    for (std::string id : {"Cannon", "9", "8", "7", "6", "5", "4", "3", "2", "1", "Special"}) {
        const auto* weapon = weapons.Find(id);
        // A missing id means there is no such slot, while an id with a null weapon is an empty
        // slot and stays.
        if (!weapon) continue;
        slots.push_back({id, *weapon, {}});
        if (const auto* types = typesPerSlot ? typesPerSlot->Find(id) : nullptr)
            slots.back().allowedTypes.assign(types->begin(), types->end());
    }
    return slots;
}

}  // namespace Corvane::Falvora::UI
