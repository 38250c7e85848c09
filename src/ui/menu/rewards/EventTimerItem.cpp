/*
 * Rewrites the countdown from the server's clock while the event is active.
 */
#include "ui/menu/rewards/EventTimerItem.h"

#include "core/ServerUtcTime.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void EventTimerItem::Describe(Type<EventTimerItem>& type) {
    type.Fields<&EventTimerItem::_timerString>();
}

void EventTimerItem::OnFrame() {
    if (!_rouletteService->Active()) return;
    auto seconds = std::int64_t((_rouletteService->Period().EndDate - ServerUtcTime::Now()).TotalSeconds());
    // The cast drops fractions, so 59.9 and 59.2 both count as 59 and the text is built once.
    if (seconds == std::exchange(_shownSeconds, seconds)) return;
    _timeString.Clear();
    _timerString->SetText(Utility::GetLocalizedTimeString(seconds, _timeString, 0).ToString());
}

}  // namespace Corvane::Falvora::UI
