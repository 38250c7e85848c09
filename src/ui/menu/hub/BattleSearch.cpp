#include "ui/menu/hub/BattleSearch.h"

#include "engine/base/Text.h"

namespace Corvane::Falvora::UI {

void BattleSearch::Start(VessikRoomType mode) {
    StopListening();  // to one that was cancelled
    _roomManager.OnError.Subscribe(this, &BattleSearch::OnError);
    _roomManager.OnJoined.Subscribe(this, &BattleSearch::OnJoined);
    _roomManager.SearchRandomGame(mode);
}

void BattleSearch::OnError(VessikError, const std::string&) {
    StopListening();
    if (!_stateManager.IsSwitching()) _stateManager.GoBack();  // from the hub to itself, which then shows no search
}

void BattleSearch::StopListening() {
    _roomManager.OnError.Unsubscribe(this, &BattleSearch::OnError);
    _roomManager.OnJoined.Unsubscribe(this, &BattleSearch::OnJoined);
}

std::string BattleSearch::FormatTime(int seconds) {
    return FormatText("{0:D2}:{1:D2}", seconds / 60 % 60, seconds % 60);
}

}  // namespace Corvane::Falvora::UI
