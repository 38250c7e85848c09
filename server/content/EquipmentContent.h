#pragma once

namespace Corvane::Falvora::Server {

class Field;
class ItemCatalogue;
class WeaponContent;

/// Reads equipment.json: motherships, the guns that stand on them and on maps, traps and cosmetics.
void LoadEquipment(const Field& file, const WeaponContent& weapons, ItemCatalogue& items);

/// The kits of equipment.json, each a place for any aircraft. So the aircraft come first.
void LoadKits(const Field& file, ItemCatalogue& items);

}  // namespace Corvane::Falvora::Server
