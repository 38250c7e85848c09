#pragma once

#include "battle/BattleUnitsHolder.h"
#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::UI {

/// How one participant stands, as a line of the scoreboard.
class ScorePlayerRow : public Component {
public:
    static void Describe(Type<ScorePlayerRow>& type);
    void Init(RoomManager& roomManager, BattleUnitsHolder& battleUnits);

    void Setup(RoomManager::ProfileRef player);
    /// Marks the local player's own.
    void Select(bool state) { _selection->SetActive(state); }
    bool IsReady() const { return _player && _roomManager && _unitsHolder; }

    void OnStart() override { Fill(); }

private:
    void Fill();

    Ref<SceneObject> _selection, _offline;
    Ref<Text> _rank, _name, _kills;
    Ref<Text> _assist;  // motherships and air defence
    Ref<Text> _deaths;  // the score
    RoomManager::ProfileRef _player;
    RoomManager* _roomManager = nullptr;
    BattleUnitsHolder* _unitsHolder = nullptr;
};

}  // namespace Corvane::Falvora::UI
