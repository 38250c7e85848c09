#pragma once

#include "ui/menu/InitializingPanel.h"

namespace Corvane::Falvora::UI {

/// Covers the menu until its scene stands, then hands over to the hub, or to a lesson that begins here.
class MenuInitializingPanel : public InitializingPanel {
public:
    using Base = InitializingPanel;
    static void Describe(Type<MenuInitializingPanel>& type) { type.Fields<&MenuInitializingPanel::WAIT_TIME>(); }

    void StartGame() override;

private:
    Routine OpenHub();

    float WAIT_TIME = 0.75f;  // seconds
};

}  // namespace Corvane::Falvora::UI
