#pragma once

#include "engine/scene/Template.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// Brings up the kind of throttle that the player has chosen.
class ThrolettePanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<ThrolettePanel>& type);

    void OnCreate() override;
    void OnStart() override;

private:
    Ref<Rect> _throletteRectTransfrom;  // the control goes below it
    std::shared_ptr<Template> _throletteStick, _throletteLever, _throletteArrows;
};

}  // namespace Corvane::Falvora::UI
