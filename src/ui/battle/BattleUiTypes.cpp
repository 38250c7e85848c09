#include "ui/battle/BattleUiTypes.h"

#include "engine/scene/Template.h"
#include "ui/battle/awareness/UiCustomElement.h"
#include "ui/battle/controls/ButtonState.h"
#include "ui/battle/controls/ForbidStickControl.h"
#include "ui/battle/controls/InputHandler.h"
#include "ui/battle/controls/PushButton.h"
#include "ui/battle/controls/StickControl.h"
#include "ui/battle/controls/StickControlPanel.h"
#include "ui/battle/controls/ThroletteArrows.h"
#include "ui/battle/controls/ThroletteLever.h"
#include "ui/battle/controls/ThrolettePanel.h"
#include "ui/battle/controls/ThroletteStick.h"
#include "ui/battle/controls/ViewStick.h"

namespace Corvane::Falvora {

void AddBattleUiTypes() {
    KnownTypes::Add<UiCustomElement, UiCustomElementAsMaterial>();
    KnownTypes::Add<ButtonState>();
    KnownTypes::Add<ForbidStickControl>();
    KnownTypes::Add<InputHandler>();
    KnownTypes::Add<PushButton>();
    KnownTypes::Add<StickControl>();
    KnownTypes::Add<StickControlPanel>();
    KnownTypes::Add<ThroletteArrows>();
    KnownTypes::Add<ThroletteLever>();
    KnownTypes::Add<ThrolettePanel>();
    KnownTypes::Add<ThroletteStick>();
    KnownTypes::Add<ViewStick>();
}

}  // namespace Corvane::Falvora
