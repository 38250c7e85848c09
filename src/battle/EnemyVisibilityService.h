#pragma once

#include <vector>

#include "core/Updater.h"
#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora {

inline namespace Units {
class Radar;
}

inline namespace Battle {

/// Tells in every frame which enemy aircraft the player's radar shows: those that he sees himself, and those that a
/// teammate near him sees.
class EnemyVisibilityService : public Tracked, public IUpdatable {
public:
    EnemyVisibilityService(Updater& updater, RoomManager& room);

    // Each radar does this for itself.
    void InitializeRadar(Radar& radar);
    void RemoveRadar(Radar& radar);

    void Update(float deltaTime) override;

private:
    std::vector<Ref<Radar>> _enemyRadars;
    std::vector<Ref<Radar>> _teammateRadars;  // the player's own included
    Ref<Radar> _localPlayer;
    RoomManager& _room;
};

}  // namespace Battle
}  // namespace Corvane::Falvora
