#pragma once

#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// The player has no aircraft. All that he sees meanwhile are this panel's companions.
class DeadPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
};

}  // namespace Corvane::Falvora::UI
