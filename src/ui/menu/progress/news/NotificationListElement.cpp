#include "ui/menu/progress/news/NotificationListElement.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/menu/progress/news/NotificationBoardContent.h"
#include "ui/menu/progress/news/NotificationBoardPanel.h"

namespace Corvane::Falvora::UI {

void NotificationListElement::Describe(Type<NotificationListElement>& type) {
    using Self = NotificationListElement;
    type.Fields<&Self::_date, &Self::_header, &Self::_unreadMark, &Self::_readMark, &Self::_rewardBadge,
                &Self::_selection, &Self::_selectedColor>();
    type.Operations<&Self::Open>();
}

void NotificationListElement::SetData(NotificationBoardService::EntryRef entry) {
    _entry = std::move(entry);
    _date->SetText(NotificationBoardContent::DateOf(*_entry));
    _header->SetText(NotificationBoardContent::Wording(_entry->Title));
    _unreadMark->SetActive(!_entry->Watched());
    _readMark->SetActive(_entry->Watched());
    _rewardBadge->SetActive(!_entry->IsRedundant());
}

void NotificationListElement::SetSelected(bool isSelected) {
    _selection->SetColor(isSelected ? _selectedColor : Color{0, 0, 0, 0});
}

void NotificationListElement::Open() {
    Object().GetAbove<NotificationBoardPanel>()->SelectAndOpen(*this);
}

}  // namespace Corvane::Falvora::UI
