#pragma once

#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::Battle {

/// Shows its object in one game mode only, or in all but one. The beginners' battle counts as a team deathmatch.
class GameModeActivation : public Component {
public:
    enum class Mode { Activate = 0, Deactivate = 1 };

    void Init(RoomManager& room) {
        const bool isForBeginners = room.GameMode() == VessikRoomType::BeginnerTdm;
        const VessikRoomType mode = isForBeginners ? VessikRoomType::TeamDeathMatch : room.GameMode();
        Object().SetActive((mode == _gameMode) == (_state == Mode::Activate));
    }

    static void Describe(Type<GameModeActivation>& type) {
        type.Fields<&GameModeActivation::_state, &GameModeActivation::_gameMode>();
    }

private:
    Mode _state = Mode::Activate;
    VessikRoomType _gameMode = VessikRoomType::TeamDeathMatch;
};

}  // namespace Corvane::Falvora::Battle
