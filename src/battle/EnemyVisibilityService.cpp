#include "battle/EnemyVisibilityService.h"

#include "core/RadarUtilities.h"
#include "units/aircraft/Radar.h"

namespace Corvane::Falvora::Battle {

EnemyVisibilityService::EnemyVisibilityService(Updater& updater, RoomManager& room) : _room(room) {
    updater.StartUpdate(this);
}

void EnemyVisibilityService::InitializeRadar(Radar& radar) {
    if (radar.Unit()->Data()->Status().isLocalPlayer) _localPlayer = &radar;
    (_room.IsAlly(radar.Unit()->UserId()) ? _teammateRadars : _enemyRadars).push_back(&radar);
}

void EnemyVisibilityService::RemoveRadar(Radar& radar) {
    std::erase(_enemyRadars, Ref(&radar));
    std::erase(_teammateRadars, Ref(&radar));
}

void EnemyVisibilityService::Update(float) {
    if (!_localPlayer || _localPlayer->IsDestroyed()) return;
    for (auto& enemy : _enemyRadars) enemy->IsVisible = RadarUtilities::IsVisible(*_localPlayer, *enemy);
    for (auto& teammate : _teammateRadars) {
        teammate->IsVisible = true;
        if (RadarUtilities::Distance(teammate->Object(), _localPlayer->Object()) >
            RadarUtilities::MAX_TEAMMATES_CONNECTION_DISTANCE)
            continue;
        for (auto& enemy : _enemyRadars)
            if (!enemy->IsVisible) enemy->IsVisible = RadarUtilities::IsVisible(*teammate, *enemy);
    }
}

}  // namespace Corvane::Falvora::Battle
