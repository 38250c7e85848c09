#include "ui/menu/hub/BattleSearchWidget.h"

#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Text.h"
#include "ui/menu/hub/BattleSearch.h"

namespace Corvane::Falvora::UI {

void BattleSearchWidget::Describe(Type<BattleSearchWidget>& type) {
    type.Fields<&BattleSearchWidget::_averageTimeText, &BattleSearchWidget::_timeText>();
    type.Operations<&BattleSearchWidget::StopSearching>();
}

int BattleSearchWidget::Waited() const {
    return _battleStarter->CurrentWaiting() ? int(_battleStarter->WaitTime()) : -1;
}

void BattleSearchWidget::OnFrame() {
    if (Waited() != _shownSeconds) ShowTimes();
}

void BattleSearchWidget::ShowTimes() {
    _shownSeconds = Waited();
    const auto& waiting = _battleStarter->CurrentWaiting();
    _timeText->SetText(waiting ? BattleSearch::FormatTime(_shownSeconds) : "");
    _averageTimeText->SetText(
        waiting ? FormatText(Translate("UIBattleAverageTime"), BattleSearch::FormatTime(waiting->AvgWaitTime)) : "");
}

}  // namespace Corvane::Falvora::UI
