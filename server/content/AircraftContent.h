#pragma once

namespace Corvane::Falvora::Server {

class Field;
class ItemCatalogue;
struct Price;
class WeaponContent;

/// Reads aircraft.json, with the skins that each aircraft brings. What goes into its slots must be there already. A
/// skin costs its price times the aircraft's level.
void LoadAircraft(const Field& file, const Price& skinPrice, const WeaponContent& weapons, ItemCatalogue& items);

}  // namespace Corvane::Falvora::Server
