#pragma once

#include "battle/MapCenter.h"
#include "presentation/sound/VoiceController.h"
#include "units/Unit.h"

namespace Corvane::Falvora::Units {

/// Calls the player back who has left the battle area, and damages his aircraft if he doesn't come.
class BattleBorderController : public UnitController {
public:
    using Base = UnitController;

    /// A map without a centre has no border.
    void Init(MapCenter* mapCenter, VoiceController* voiceController);

    bool IsOutOfBorder = false;
    /// Seconds left to come back; 0 or less once it costs health.
    int EstimatedTime() const { return _timerTime; }

    void EnterParts(UnitParts& parts) override { parts.BattleBorderController = this; }
    void OnFrame() override;

private:
    static constexpr float REFRESH_INTERVAL = 1;
    static constexpr int TIMER_TIME = 15;

    void CheckBorder();
    void GoToHome();
    void DoDamageSelf();

    float _currentTime = 0;  // of the last check
    int _timerTime = TIMER_TIME;
    bool _timerStarted = false;
    MapCenter* _mapCenter = nullptr;
    VoiceController* _voiceController = nullptr;
};

}  // namespace Corvane::Falvora::Units
