#pragma once

#include "engine/scene/Component.h"
#include "services/news/NotificationBoardService.h"

namespace Corvane::Falvora::UI {

/// A headline on the news board.
class NotificationListElement : public Component {
public:
    static void Describe(Type<NotificationListElement>& type);

    void SetData(NotificationBoardService::EntryRef entry);
    const NotificationBoardService::EntryRef& Entry() const { return _entry; }
    void SetSelected(bool isSelected);
    /// On the board that it stands on.
    void Open();

private:
    Ref<Text> _date, _header;
    Ref<SceneObject> _unreadMark, _readMark, _rewardBadge;
    Ref<Image> _selection;
    Color _selectedColor{1, 1, 1, 1};

    NotificationBoardService::EntryRef _entry;
};

}  // namespace Corvane::Falvora::UI
