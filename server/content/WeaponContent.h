#pragma once

#include <map>
#include <string>
#include <vector>

#include "server/content/Field.h"
#include "server/wire/Json.h"

namespace Corvane::Falvora::Server {

class ItemCatalogue;

/// The weapons of aircraft, and the classes to which they and all other guns belong (weapons.json).
class WeaponContent {
public:
    /// Missiles and rockets leave one of the smokes among the cosmetics of equipment.json.
    WeaponContent(const Field& file, const Field& equipment, ItemCatalogue& items);

    /// The parameters of a weapon or of a gun that stands somewhere: those of its class, then its own.
    Json ParametersOf(const Field& item, int group) const;

    /// What a slot takes ("light medium"): weapons up to the aircraft's own level. First the one
    /// that an aircraft of this level comes with, then the others from the plain to the rare.
    std::vector<int> KeysFor(const Field& kinds, int level) const;

private:
    const Field _classes;
    const ItemCatalogue& _items;
    std::map<std::string, std::vector<int>> _keysOfKind;
};

}  // namespace Corvane::Falvora::Server
