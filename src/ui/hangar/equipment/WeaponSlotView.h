#pragma once

#include "data/tables/AircraftTable.h"

namespace Corvane::Falvora::UI {

/// One weapon slot of an aircraft, as the menus list it.
struct WeaponSlotView {
    using Contents = Dictionary<std::string, std::shared_ptr<Weapon>>;

    /// The slots that `weapons` names: the gun, the pylons from 9 down to 1, and the special one.
    static std::vector<WeaponSlotView> ListOf(const Aircraft& aircraft, const Contents& weapons,
                                              const AircraftTable& table);

    std::string id;
    std::shared_ptr<Weapon> weapon;  // none: it is empty
    std::vector<WeaponType> allowedTypes;
};

}  // namespace Corvane::Falvora::UI
