#pragma once

#include <string>

#include "core/Namespaces.h"

namespace Corvane::Falvora::UI {

/// A line of the event log, which goes by itself after a while.
class EventLogLine : public Component {
public:
    static constexpr float TimeToLive = 10;  // seconds

    static void Describe(Type<EventLogLine>& type);

    void Setup(const std::string& text, Color textColor);

    void OnFrame() override;

private:
    Ref<Text> eventLogText;
    float _timeToLive = TimeToLive;
};

}  // namespace Corvane::Falvora::UI
