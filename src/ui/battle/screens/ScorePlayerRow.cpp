#include "ui/battle/screens/ScorePlayerRow.h"

#include "engine/base/Text.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextMarkup.h"

namespace Corvane::Falvora::UI {

static constexpr float AbsentAlpha = 0.3f;

void ScorePlayerRow::Describe(Type<ScorePlayerRow>& type) {
    using Self = ScorePlayerRow;
    type.Fields<&Self::_selection, &Self::_offline, &Self::_rank, &Self::_name, &Self::_kills, &Self::_assist,
                &Self::_deaths>();
}

void ScorePlayerRow::Init(RoomManager& roomManager, BattleUnitsHolder& battleUnits) {
    _roomManager = &roomManager;
    _unitsHolder = &battleUnits;
}

void ScorePlayerRow::Setup(RoomManager::ProfileRef player) {
    _player = std::move(player);
    Fill();
}

void ScorePlayerRow::Fill() {
    if (!IsReady()) return;
    const int id = _player->Id();
    _name->SetText(FormatText("{0}  <color=#505050>{1}</color>", EscapeMarks(_player->Name()), id));
    _rank->SetText(std::to_string(_player->Level()));
    _kills->SetText(std::to_string(_player->PlanesKillCount()));
    _assist->SetText(std::to_string(int64_t{_player->MothershipKillCount()} + _player->AirDefenceKillCount()));
    _deaths->SetText(std::to_string(_roomManager->GetPlayerScore(*_player)));

    const bool isPresent = !_unitsHolder->GetUnitsById(id).empty() || _roomManager->OnlinePlayersIDs().contains(id);
    _name->SetAlpha(isPresent ? 1 : AbsentAlpha);
    _offline->SetActive(!isPresent);
}

}  // namespace Corvane::Falvora::UI
