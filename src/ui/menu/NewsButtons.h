#pragma once

#include "services/news/NotificationBoardService.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// Opens the news board. A badge tells how many news the player hasn't read; it is counted whenever the button appears.
class MainMenuNotificationBoardButton : public Component {
public:
    static void Describe(Type<MainMenuNotificationBoardButton>& type);
    void Init(NotificationBoardService& notificationService, UiStateManager& uiManager);

    void OpenNotificationBoard();

    void OnEnable() override;

private:
    Ref<Text> _unreadNotificationsLabel;
    Ref<SceneObject> _unreadNotifications;
    NotificationBoardService* _notificationService = nullptr;
    UiStateManager* _uiManager = nullptr;
};

/// The same with a badge that always follows the news.
class NotificationBoardWidget : public Component {
public:
    static void Describe(Type<NotificationBoardWidget>& type);
    void Init(NotificationBoardService& notificationService, UiStateManager& uiStateManager);

    void HandleWidgetClick();

    void OnStart() override { UpdateBadge(); }

private:
    void UpdateBadge();

    Ref<Text> _unreadMessagesLabel;
    Ref<SceneObject> _unreadMessagesNotification;
    NotificationBoardService* _notificationService = nullptr;
    UiStateManager* _uiStateManager = nullptr;
};

}  // namespace Corvane::Falvora::UI
