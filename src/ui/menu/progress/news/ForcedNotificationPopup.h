#pragma once

#include "ui/menu/progress/ArrivalPanel.h"
#include "ui/menu/progress/news/NotificationBoardContent.h"

namespace Corvane::Falvora::UI {

/// News that the server wants the player to read before anything else.
class ForcedNotificationPopup : public ArrivalPanel {
public:
    using Base = ArrivalPanel;
    static void Describe(Type<ForcedNotificationPopup>& type);
    void Init(NotificationBoardService& service) { _service = &service; }

    void SetupNews(NotificationBoardService::EntryRef entry);
    void Close() { GoBack(); }

private:
    void OnLeft() override;

    Ref<NotificationBoardContent> _content;

    NotificationBoardService::EntryRef _entry;
    NotificationBoardService* _service = nullptr;
};

}  // namespace Corvane::Falvora::UI
