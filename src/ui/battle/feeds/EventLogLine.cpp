#include "ui/battle/feeds/EventLogLine.h"

#include "engine/scene/Time.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

void EventLogLine::Describe(Type<EventLogLine>& type) {
    type.Fields<&EventLogLine::eventLogText>();
}

void EventLogLine::Setup(const std::string& text, Color textColor) {
    eventLogText->SetText(text);
    eventLogText->SetColor(textColor);
    _timeToLive = TimeToLive;
}

void EventLogLine::OnFrame() {
    _timeToLive -= Time::Delta();
    if (_timeToLive <= 0) Object().Destroy();
}

}  // namespace Corvane::Falvora::UI
