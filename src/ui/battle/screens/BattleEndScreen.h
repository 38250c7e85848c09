#pragma once

#include "engine/ui/CanvasGroup.h"
#include "ui/battle/screens/ScoresPanel.h"

namespace Corvane::Falvora::UI {

/// Lets the result's animation draw a curtain over the battle.
class BattleEndScreen : public Component {
public:
    static void Describe(Type<BattleEndScreen>& type) {
        type.Fields<&BattleEndScreen::_hideCanvas, &BattleEndScreen::_scoresPanel>();
        type.Operations<&BattleEndScreen::SetCanvasAlpha>();
    }

    void SetCanvasAlpha(float alpha) {
        _hideCanvas->SetAlpha(alpha);
        if (alpha > 0) _scoresPanel->HidePanelsOnBattleFinish();
    }

private:
    Ref<CanvasGroup> _hideCanvas;
    Ref<ScoresPanel> _scoresPanel;
};

}  // namespace Corvane::Falvora::UI
