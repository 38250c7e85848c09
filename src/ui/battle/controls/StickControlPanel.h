#pragma once

#include "ui/battle/controls/StickControl.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// The stick that flies the aircraft, and the pedals beside it for who steers directly.
class StickControlPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<StickControlPanel>& type);

    UI::StickControl& StickControl() const { return *_stick; }
    void SetYawButtonsActive(bool value);

    void OnStart() override;

private:
    Ref<UI::StickControl> _stick;
    Ref<Rect> _yawButtons;
    bool _isProMode = false;
};

}  // namespace Corvane::Falvora::UI
