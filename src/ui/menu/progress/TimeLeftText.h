#pragma once

#include "core/LeaklessString.h"
#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

/// Writes a countdown, but only when another second is to be shown.
class TimeLeftText {
public:
    void Show(Text& text, int64_t seconds) {
        if (seconds == _seconds) return;
        _seconds = seconds;
        text.SetText(Utility::GetLocalizedTimeString(seconds, _time.Clear(), 0).ToString());
    }
    void Clear(Text& text) {
        _seconds.reset();
        text.SetText("");
    }

private:
    std::optional<int64_t> _seconds;
    LeaklessString _time;
};

}  // namespace Corvane::Falvora::UI
