#include "ui/menu/hub/BattleSearch.h"

#include "engine/base/Text.h"

namespace Corvane::Falvora::UI {

void BattleSearch::Start(VessikRoomType mode) {
    if (IsRunning()) _roomManager.CancelSearch();
    _roomManager.SearchRandomGame(mode);
}

std::string BattleSearch::FormatTime(int seconds) {
    return FormatText("{0:D2}:{1:D2}", seconds / 60 % 60, seconds % 60);
}

}  // namespace Corvane::Falvora::UI
