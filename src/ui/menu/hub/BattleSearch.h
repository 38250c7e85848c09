#pragma once

#include "data/rooms/RoomManager.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// The search for a battle as the menu's panels start it. When it fails, the menu goes back one panel, once.
class BattleSearch : public Tracked {
public:
    BattleSearch(RoomManager& roomManager, UiStateManager& stateManager)
        : _roomManager(roomManager), _stateManager(stateManager) {}

    void Start(VessikRoomType mode);
    bool IsRunning() const { return _roomManager.IsWaiting() || _roomManager.CurrentWaiting(); }

    /// "02:05"; hours are left out.
    static std::string FormatTime(int seconds);

private:
    void OnJoined(const std::shared_ptr<RoomJoinedData>&) { StopListening(); }
    void OnError(VessikError, const std::string&);
    void StopListening();

    RoomManager& _roomManager;
    UiStateManager& _stateManager;
};

}  // namespace Corvane::Falvora::UI
