#pragma once

#include "services/analytics/AnalyticsService.h"
#include "tutorial/lessons/Lesson.h"

namespace Corvane::Falvora::Tutorial {

/// Teaches to steer left, right, up and down. For each the battle waits until the player pushes that way; the lesson
/// then flies the manoeuvre for him, and brings him back on course.
class DirectionControlsStep : public Lesson {
public:
    static constexpr float REQUIRED_INPUT_POWER_STICK = 0.45f;
    static constexpr float REQUIRED_INPUT_POWER_GYRO = 0.3f;
    static constexpr float OPPOSITE_INPUT_LIMIT = 0.3f;  // on the other axis

    DirectionControlsStep(ICoroutineRunner& coroutineRunner, BattleUnitsHolder& unitsHolder,
                          UiStateManager& stateManager, AnalyticsService& analyticsService)
        : Lesson(coroutineRunner, stateManager, unitsHolder), _analyticsService(analyticsService) {}

private:
    struct DirectionStep {
        float roll, pitch;  // one is 0, the other 1 or -1
        const char *stickMessage, *gyroMessage, *analyticsStep;
        void (UITutorial::*showHint)();
    };

    Routine Teach() override;
    Routine TeachDirection(DirectionStep direction);
    Routine HoldCourse(Vector3 aimPoint);
    bool IsPushed(const DirectionStep& direction) const;
    float GetRequiredInputPower() const { return _useStick ? REQUIRED_INPUT_POWER_STICK : REQUIRED_INPUT_POWER_GYRO; }

    AnalyticsService& _analyticsService;
    Ref<UITutorial> _overlay;
    bool _useStick = true;
};

}  // namespace Corvane::Falvora::Tutorial
