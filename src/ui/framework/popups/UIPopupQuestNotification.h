#pragma once

#include <deque>
#include <string>

#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

/// Slides in for a moment when the player has completed a quest's task. If a battle completes several at once, it does
/// so for each. The state manager opens it.
class UIPopupQuestNotification : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<UIPopupQuestNotification>& type);

    void ShowQuestComplete(const std::string& taskName, int goal);
    void ClosePopup();

    void OnFrame() override { ShowNext(); }

private:
    void ShowNext();

    Ref<Text> _questDescription;
    Ref<Animator> _animator;
    std::deque<std::string> _waiting;  // descriptions
};

}  // namespace Corvane::Falvora::UI
