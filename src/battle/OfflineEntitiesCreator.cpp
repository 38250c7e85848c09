#include "battle/OfflineEntitiesCreator.h"

#include <algorithm>

namespace Corvane::Falvora::Battle {

OfflineEntitiesCreator::OfflineEntitiesCreator(ICoroutineRunner& coroutineRunner, RoomManager& roomManager,
                                               DollsManager& dollsManager)
    : LocalEntitiesCreator(coroutineRunner, dollsManager, "BattleUnit"), _roomManager(roomManager) {}

Unit& OfflineEntitiesCreator::CreateUnit(int ownerId, int aircraftId, UnitControlType controlType,
                                         const Vector3& position, const Quaternion& rotation) {
    const auto owner = _roomManager.GetPlayer(ownerId);
    const auto& aircrafts = owner->Aircrafts();
    const auto found = std::find_if(aircrafts.begin(), aircrafts.end(),
                                    [&](const auto& aircraft) { return aircraft->Id() == aircraftId; });
    if (found == aircrafts.end()) throw ArgumentError("The user has no aircraft " + std::to_string(aircraftId));
    return CreateUnit(ownerId, *found, controlType, position, rotation);
}

}  // namespace Corvane::Falvora::Battle
