#include "ui/framework/popups/UIPopupQuestNotification.h"

#include "engine/anim/Animator.h"
#include "engine/ui/Text.h"
#include "ui/framework/QuestsMethods.h"

namespace Corvane::Falvora::UI {

static const NameId ShowTaskComplete("ShowTaskComplete");

void UIPopupQuestNotification::Describe(Type<UIPopupQuestNotification>& type) {
    type.Fields<&UIPopupQuestNotification::_questDescription, &UIPopupQuestNotification::_animator>();
    type.Operations<&UIPopupQuestNotification::ClosePopup>();
}

void UIPopupQuestNotification::ShowQuestComplete(const std::string& taskName, int goal) {
    _questDescription->SetText(QuestsMethods::GetTaskText(taskName, goal));
    _animator->Play(ShowTaskComplete);
}

void UIPopupQuestNotification::ClosePopup() {
    _animator->PlayFrom(ShowTaskComplete, 1);
}

}  // namespace Corvane::Falvora::UI
