#pragma once

#include "core/ICoroutineRunner.h"
#include "ui/battle/instruments/PlayerPanel.h"

namespace Corvane::Falvora::UI {

/// The health bar. What a hit has taken stays red for a moment.
class HealthPanel : public PlayerPanel {
public:
    using Base = PlayerPanel;
    static constexpr float VALUE_CHANGE_SPEED = 0.2f;  // seconds that the red bar lags behind

    static void Describe(Type<HealthPanel>& type);
    void Init(ICoroutineRunner& coroutineRunner) { _coroutineRunner = &coroutineRunner; }

protected:
    void Follow(Unit& player) override;

private:
    void SetupHPBar();
    static Routine MoveHealthBar(Ref<HealthPanel> panel, float from);

    Ref<Image> _aircraftHealth, _aircraftHealthRed;
    ICoroutineRunner* _coroutineRunner = nullptr;
    float _cachedHP = 0;
    bool _isMoving = false;
};

}  // namespace Corvane::Falvora::UI
