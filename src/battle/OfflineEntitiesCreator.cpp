#include "battle/OfflineEntitiesCreator.h"

#include <algorithm>

#include "units/DefaultUnitEventsManager.h"

namespace Corvane::Falvora::Battle {

OfflineEntitiesCreator::OfflineEntitiesCreator(ICoroutineRunner& coroutineRunner, RoomManager& roomManager,
                                               DollsManager& dollsManager)
    : BattleEntitiesCreator(coroutineRunner, dollsManager), _roomManager(roomManager) {
    _initialized = true;
}

Unit& OfflineEntitiesCreator::CreateUnitContainer(const Vector3& position, const Quaternion& rotation) {
    Unit& unit = CreateUnit();
    unit.SetIdProvider(std::make_unique<OfflineIdProvider>(_unitIdCount++));
    unit.Object().SetPose(position, rotation);
    return unit;
}

Unit& OfflineEntitiesCreator::CreateUnit(int ownerId, int aircraftId, UnitControlType controlType,
                                         const Vector3& position, const Quaternion& rotation) {
    const auto owner = _roomManager.GetPlayer(ownerId);
    const auto& aircrafts = owner->Aircrafts();
    const auto found = std::find_if(aircrafts.begin(), aircrafts.end(),
                                    [&](const auto& aircraft) { return aircraft->Id() == aircraftId; });
    if (found == aircrafts.end()) throw ArgumentError("The user has no aircraft " + std::to_string(aircraftId));
    return CreateUnit(ownerId, *found, controlType, position, rotation);
}

Unit& OfflineEntitiesCreator::CreateUnit(int ownerId, std::shared_ptr<Aircraft> aircraft, UnitControlType controlType,
                                         const Vector3& position, const Quaternion& rotation) {
    Unit& unit = CreateUnitContainer(position, rotation);
    unit.SetEventsManager(std::make_unique<OfflineAircraftEventsManager>(unit.Object()));
    InitUnit(unit, std::move(aircraft), controlType, ownerId);
    return unit;
}

}  // namespace Corvane::Falvora::Battle
