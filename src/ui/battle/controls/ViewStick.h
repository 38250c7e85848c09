#pragma once

#include "battle/BattleUnitsHolder.h"
#include "ui/battle/controls/StickControl.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// Lets the pilot look around. A press on its button brings up a stick in the place of the button and of the weapons;
/// they come back when a finger has used the stick and let go.
class ViewStick : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<ViewStick>& type);
    void Init(BattleUnitsHolder& units) { _battleManager = &units; }

    void SetupStick(bool visible);
    void OnClick() { SetupStick(true); }

    void OnStart() override;
    void OnEnable() override { SetupStick(false); }  // each aircraft begins with its weapons' buttons
    void OnFrame() override;

private:
    void MoveToTheLeft();

    Ref<StickControl> _viewStick;
    Ref<CanvasGroup> _buttonCanvas, _stickCanvas;
    Ref<CanvasGroup> _statusPanelCanvas;  // of the weapons; none where there are none
    BattleUnitsHolder* _battleManager = nullptr;
    bool stickState = false;  // whether a finger held it in the last frame
};

}  // namespace Corvane::Falvora::UI
