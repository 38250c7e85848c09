#include "ui/menu/hub/BattlePanel.h"

#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/Text.h"
#include "ui/menu/hub/BattleSearch.h"

namespace Corvane::Falvora::UI {

void BattlePanel::Describe(Type<BattlePanel>& type) {
    type.Fields<&BattlePanel::_averageTimeText>();
}

void BattlePanel::Init(HangarController& hangar, RoomManager& battleStarter) {
    _hangar = &hangar;
    _battleStarter = &battleStarter;
}

void BattlePanel::Show(bool animated) {
    Base::Show(animated);
    _startSearchTime = Time::Now();
    _hangar->SetAircraftFlyReady();
}

void BattlePanel::Hide(bool animated) {
    Base::Hide(animated);
    _battleStarter->CancelSearch();
}

void BattlePanel::OnFrame() {
    const auto& waiting = _battleStarter->CurrentWaiting();
    int seconds = waiting ? int(Time::Now() - _startSearchTime) : -1;
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    if (!waiting) return _averageTimeText->SetText("");
    std::string format =
        Translate("UIBattleAverageTime") + " (<color=white>" + BattleSearch::FormatTime(seconds) + "</color>)";
    _averageTimeText->SetText(FormatText(format, BattleSearch::FormatTime(waiting->AvgWaitTime)));
}

}  // namespace Corvane::Falvora::UI
