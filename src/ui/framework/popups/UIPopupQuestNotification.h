#pragma once

#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// Slides in for a moment when the player has completed a quest's task. The state manager opens it.
class UIPopupQuestNotification : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<UIPopupQuestNotification>& type);

    void ShowQuestComplete(const std::string& taskName, int goal);
    void ClosePopup();

private:
    Ref<Text> _questDescription;
    Ref<Animator> _animator;
};

}  // namespace Corvane::Falvora::UI
