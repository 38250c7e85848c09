#include "ui/menu/NewsButtons.h"

#include "engine/ui/Text.h"

namespace Corvane::Falvora::UI {

static void ShowUnread(int count, SceneObject& badge, Text& label) {
    badge.SetActive(count > 0);
    if (count > 0) label.SetText(std::to_string(count));
}

void MainMenuNotificationBoardButton::Describe(Type<MainMenuNotificationBoardButton>& type) {
    using Self = MainMenuNotificationBoardButton;
    type.Fields<&Self::_unreadNotificationsLabel, &Self::_unreadNotifications>();
    type.Operations<&Self::OpenNotificationBoard>();
}

void MainMenuNotificationBoardButton::Init(NotificationBoardService& notificationService, UiStateManager& uiManager) {
    _notificationService = &notificationService;
    _uiManager = &uiManager;
}

void MainMenuNotificationBoardButton::OpenNotificationBoard() {
    _uiManager->ChangeState(UiPanel::NotificationBoard);
}

void MainMenuNotificationBoardButton::OnEnable() {
    ShowUnread(_notificationService->UnreadMessages(), *_unreadNotifications, *_unreadNotificationsLabel);
}

void NotificationBoardWidget::Describe(Type<NotificationBoardWidget>& type) {
    using Self = NotificationBoardWidget;
    type.Fields<&Self::_unreadMessagesLabel, &Self::_unreadMessagesNotification>();
    type.Operations<&Self::HandleWidgetClick>();
}

void NotificationBoardWidget::Init(NotificationBoardService& notificationService, UiStateManager& uiStateManager) {
    _notificationService = &notificationService;
    _uiStateManager = &uiStateManager;
    notificationService.OnUpdate.Subscribe(this, &NotificationBoardWidget::UpdateBadge);
}

void NotificationBoardWidget::HandleWidgetClick() {
    _uiStateManager->ChangeState(UiPanel::NotificationBoard);
}

void NotificationBoardWidget::UpdateBadge() {
    ShowUnread(_notificationService->UnreadMessages(), *_unreadMessagesNotification, *_unreadMessagesLabel);
}

}  // namespace Corvane::Falvora::UI
