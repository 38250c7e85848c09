#pragma once

#include "services/analytics/AnalyticsService.h"
#include "tutorial/battle/TutorialChoicePanel.h"

namespace Corvane::Falvora::Tutorial {

/// The stick, or tilting the device? Who tilts is then asked to hold it as he likes to.
class TutorialControlMethodPanel : public TutorialChoicePanel {
public:
    using Base = TutorialChoicePanel;

    static constexpr const char* ANALYTICS_SELECT_STICK = "SelectStick";
    static constexpr const char* ANALYTICS_SELECT_GYRO = "SelectGyro";

    enum class SelectionState { Stick = 0, Gyro = 1 };

    static void Describe(Type<TutorialControlMethodPanel>& type);
    void Init(AnalyticsService& analyticsService) { _analyticsService = &analyticsService; }

    /// The stick is marked at first. Without a sensor there is no other choice.
    Promise SelectControls() override;
    void SelectState(int stateNumber);
    /// Confirms what is marked.
    void OnSelectControlMethod();
    void SelectStick();
    void SelectGyro();

private:
    void ShowCalibration(bool isShown);

    Ref<SceneObject> _selectControlMethodContainer, _gyroCalibrateContainer;
    Ref<SceneObject> _stickMark, _gyroMark;
    Ref<SceneObject> _noSensor;  // covers the tilt's card

    AnalyticsService* _analyticsService = nullptr;
    SelectionState _currentState = SelectionState::Stick;
};

}  // namespace Corvane::Falvora::Tutorial
