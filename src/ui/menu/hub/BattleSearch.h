#pragma once

#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::UI {

/// The search for a battle as the menu's panels start it. Whoever wants another battle gives up the search that runs.
class BattleSearch {
public:
    explicit BattleSearch(RoomManager& roomManager) : _roomManager(roomManager) {}

    void Start(VessikRoomType mode);
    bool IsRunning() const { return _roomManager.IsWaiting() || _roomManager.CurrentWaiting(); }

    /// "02:05"; hours are left out.
    static std::string FormatTime(int seconds);

private:
    RoomManager& _roomManager;
};

}  // namespace Corvane::Falvora::UI
