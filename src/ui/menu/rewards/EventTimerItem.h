#pragma once

#include "core/LeaklessString.h"
#include "services/roulette/RouletteService.h"

namespace Corvane::Falvora::UI {

/// Tells how long the event still runs. After its end the last text stays.
class EventTimerItem : public Component {
public:
    static void Describe(Type<EventTimerItem>& type);
    void Init(RouletteService& rouletteService) { _rouletteService = &rouletteService; }

    void OnFrame() override;

private:
    Ref<Text> _timerString;
    RouletteService* _rouletteService = nullptr;
    LeaklessString _timeString;
    std::int64_t _shownSeconds = -1;
};

}  // namespace Corvane::Falvora::UI
