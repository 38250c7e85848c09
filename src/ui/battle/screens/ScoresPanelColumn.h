#pragma once

#include "data/rooms/RoomManager.h"

namespace Corvane::Falvora::UI {

class ScorePlayerRow;

/// One side of the scoreboard, the best at the top.
class ScoresPanelColumn : public Component {
public:
    static void Describe(Type<ScoresPanelColumn>& type);
    void Init(RoomManager& roomManager) { _roomManager = &roomManager; }

    /// Those who have left the room aren't listed, but the side's sum counts them: it decides the battle.
    void GeneratePlayers(std::vector<RoomManager::ProfileRef> profiles, int localPlayerId);
    int RowCount() const { return int(_scorePlayer.size()); }
    /// They fight each for himself: no sum.
    void ShowAsIndividuals(const std::string& header);

private:
    Ref<ScorePlayerRow> _playerRowReference;
    Ref<SceneObject> _content;
    Ref<Text> _header, _total;
    std::vector<ScorePlayerRow*> _scorePlayer;  // rows are only ever hidden
    RoomManager* _roomManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
