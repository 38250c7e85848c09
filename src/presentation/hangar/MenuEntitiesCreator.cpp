#include "presentation/hangar/MenuEntitiesCreator.h"

#include <algorithm>

#include "units/DefaultUnitEventsManager.h"

namespace Corvane::Falvora::Effects {

template <class Item>
static const std::shared_ptr<Item>& Owned(const ItemList<Item>& items, int id) {
    auto found = std::ranges::find(items, id, &Item::Id);
    if (found == items.end()) throw ArgumentError("The player has no item " + std::to_string(id));
    return *found;
}

Unit& MenuEntitiesCreator::CreateUnit() {
    Unit& unit = UnitsManager::CreateUnit();
    unit.SetEventsManager(std::make_unique<DefaultUnitEventsManager>(unit.Object()));
    return unit;
}

Unit& MenuEntitiesCreator::CreateUnit(int ownerId, int aircraftId, UnitControlType controlType, const Vector3& position,
                                      const Quaternion& rotation) {
    return CreateUnit(ownerId, Owned(_playerProfile.Aircrafts(), aircraftId), controlType, position, rotation);
}

Projectile& MenuEntitiesCreator::CreateProjectile(int ownerId, int weaponId, const Vector3& position,
                                                  const Quaternion& rotation) {
    return CreateProjectile(ownerId, Owned(_playerProfile.Weapons(), weaponId), position, rotation);
}

}  // namespace Corvane::Falvora::Effects
