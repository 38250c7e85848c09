#pragma once

#include "core/settings/ControlSettings.h"
#include "services/analytics/AnalyticsService.h"
#include "ui/hangar/settings/OptionToggles.h"

namespace Corvane::Falvora::UI {

class SwitchToggle;
class UISettingsSlider;

/// The tab on which the player says how he steers, from his next battle on. It shows only what counts for his device
/// and for his way of steering.
class UISettingsControls : public Component {
public:
    static void Describe(Type<UISettingsControls>& type);
    void Init(AnalyticsService& analytics) { _analytics = &analytics; }

    void OnControlTypeSettingsChanged(bool value);
    /// 0: the stick, 1: tilting the device.
    void OnControlMethodChanged(int value);
    void OnThroletteTypeSettingsChanged(int value);
    void OnAutoshootingSettingsChanged() { Save(ControlSettingType::Autoshooting, _autoshooting); }
    void OnFixedStickSettingsChanged() { Save(ControlSettingType::FixedStick, _fixedStick); }
    void OnRightSideSettingsChanged() { Save(ControlSettingType::RightSideControl, _rightSide); }
    void OnVisibleStickSettingsChanged() { Save(ControlSettingType::VisibleStick, _visibleStick); }
    void OnInverseAxisXSettingsChanged() { Save(ControlSettingType::InverseAxisX, _inverseAxisX); }
    void OnInverseAxisYSettingsChanged() { Save(ControlSettingType::InverseAxisY, _inverseAxisY); }
    void OnFlipManeuverYSettingsChanged() { Save(ControlSettingType::FlipManeuver, _flipManeuver); }
    void OnGyroCombineWithStickChanged();
    void OnSensivityChanged(float value);
    void OnGyroSensivityChanged(float value);

    void OnStart() override;

private:
    static void Save(ControlSettingType type, const Ref<SwitchToggle>& toggle);
    void ShowSwitches();
    void UpdateVisibility();

    OptionToggles _controlTypeToggles, _throletteToggles, _controlMethodToggles;
    std::vector<Ref<SceneObject>> _gyroRequiredObjects;  // need a device that feels its tilt
    std::vector<Ref<SceneObject>> _gyroOnlyObjects, _stickOnlyObjects;
    Ref<UISettingsSlider> _sensivity, _gyroSensivity;
    Ref<SwitchToggle> _autoshooting, _fixedStick, _rightSide, _visibleStick, _inverseAxisX, _inverseAxisY,
        _flipManeuver, _gyroCombineWithStick;
    AnalyticsService* _analytics = nullptr;
};

}  // namespace Corvane::Falvora::UI
