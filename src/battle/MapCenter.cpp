#include "battle/MapCenter.h"

#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::Battle {

void MapCenter::Describe(Type<MapCenter>& type) {
    type.Fields<&MapCenter::_defaultRadius, &MapCenter::_radiusOverrides>();
}

void MapCenter::Init(RoomManager& room) {
    _currentRadius = _defaultRadius;
    if (!room.RoomConnectionData()) return;
    for (const RadiusOverride& exception : _radiusOverrides)
        if (exception.GameMode == room.GameMode()) _currentRadius = exception.Radius;
}

}  // namespace Corvane::Falvora::Battle
