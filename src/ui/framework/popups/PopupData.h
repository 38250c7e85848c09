#pragma once

#include <string>

#include "core/UiPanel.h"
#include "data/rewards/Reward.h"
#include "engine/scene/Event.h"

namespace Corvane::Falvora::UI {

/// What a popup shows, and what follows from it. Everything but the type may be left out.
struct PopupData {
    std::string Header = {};  // shown in capitals
    std::string Text = {};
    UiPanel Type = UiPanel::PopupMessage;  // the panel that shows it; it derives from UIPopup
    Callback<> OnAgree = {};
    Callback<> OnCancellation = {};  // the player said no or closed it; not if he went back
    bool Skipable = true;            // the back key may close it
    std::string ShowReason = {};     // for those who count how often players are asked to rate the game
    RewardList Rewards = {};
    std::string LeftButtonText = {}, RightButtonText = {};  // empty: the popup's own
    UiPanelPriority CustomPriority = UiPanelPriority::NotSet;
};

}  // namespace Corvane::Falvora::UI
