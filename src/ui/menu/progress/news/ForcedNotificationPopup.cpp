#include "ui/menu/progress/news/ForcedNotificationPopup.h"

namespace Corvane::Falvora::UI {

void ForcedNotificationPopup::Describe(Type<ForcedNotificationPopup>& type) {
    type.Fields<&ForcedNotificationPopup::_content>();
    type.Operations<&ForcedNotificationPopup::Close>();
}

void ForcedNotificationPopup::SetupNews(NotificationBoardService::EntryRef entry) {
    _entry = std::move(entry);
    _content->SetContent(_entry);
}

void ForcedNotificationPopup::OnLeft() {
    if (!_entry) return;
    _service->MarkAsRead(_entry->Id);
    _service->DismissForcedNotification();
    _entry->SetWatched();
}

}  // namespace Corvane::Falvora::UI
