#pragma once

#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// The state in which the player flies. All that he sees are its companions.
class FreeFlightHudPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
};

}  // namespace Corvane::Falvora::UI
