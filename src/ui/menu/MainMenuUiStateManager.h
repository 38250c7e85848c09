#pragma once

#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// The panels of the menu. It begins with loading and always finds home to the hub.
class MainMenuUiStateManager : public UiStateManager {
public:
    using Base = UiStateManager;

    bool CanShowQuestNotification() const override { return true; }

    void OnCreate() override { SetRootState(UiPanel::MainMenu); }
    void OnStart() override { ChangeState(UiPanel::Initializing, UiStateSwitchMode::Instant); }
};

}  // namespace Corvane::Falvora::UI
