#pragma once

#include "engine/ui/CanvasGroup.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// The panels of the menu. It begins with loading and always finds home to the hub.
class MainMenuUiStateManager : public UiStateManager {
public:
    using Base = UiStateManager;

    bool CanShowQuestNotification() const override { return true; }

    void OnCreate() override { SetRootState(UiPanel::MainMenu); }
    void OnStart() override { ChangeState(UiPanel::Initializing, UiStateSwitchMode::Instant); }
    /// What a finger asked for during a switch would only be refused.
    void OnLateFrame() override {
        if (auto* group = Get<CanvasGroup>()) group->blocksPointers = !IsSwitching();
    }
};

}  // namespace Corvane::Falvora::UI
