#include "ui/menu/progress/news/NotificationBoardPanel.h"

#include "core/scene/SceneObjectUtils.h"
#include "ui/menu/progress/news/NotificationBoardContent.h"
#include "ui/menu/progress/news/NotificationListElement.h"

namespace Corvane::Falvora::UI {

void NotificationBoardPanel::Describe(Type<NotificationBoardPanel>& type) {
    using Self = NotificationBoardPanel;
    type.Fields<&Self::_listContainer, &Self::_boardGroup, &Self::_emptyGroup, &Self::_elementTemplate,
                &Self::_content>();
    type.Operations<&Self::RemoveCurrent, &Self::RemoveAll>();
}

void NotificationBoardPanel::Init(NotificationBoardService& service) {
    _service = &service;
}

void NotificationBoardPanel::Show(bool animated) {
    Base::Show(animated);
    _service->OnUpdate.Subscribe(this, &NotificationBoardPanel::Setup);
    _service->OnMessageContentRecieved.Subscribe(this, &NotificationBoardPanel::OnContentReceived);
    _service->RequestEntryList();
}

void NotificationBoardPanel::Hide(bool) {
    _service->OnUpdate.Unsubscribe(this, &NotificationBoardPanel::Setup);
    _service->OnMessageContentRecieved.Unsubscribe(this, &NotificationBoardPanel::OnContentReceived);
    Base::Hide(false);
}

void NotificationBoardPanel::Setup() {
    const auto& entries = _service->Entries();
    auto elements = SceneObjectUtils::SetElementList(int(entries.size()), _listContainer.Get(), _elementTemplate.Get());
    _selectedElement = nullptr;
    for (std::size_t i = 0; i < elements.size(); ++i) {
        bool isSelected = _selectedEntry && _selectedEntry->Id == entries[i]->Id;
        elements[i]->SetData(entries[i]);
        elements[i]->SetSelected(isSelected);
        if (isSelected) _selectedElement = elements[i];
    }
    _boardGroup->SetActive(!elements.empty());
    _emptyGroup->SetActive(elements.empty());
    if (!elements.empty() && !_selectedElement) SelectAndOpen(*elements.front());
}

void NotificationBoardPanel::SelectAndOpen(NotificationListElement& element) {
    if (_selectedElement) _selectedElement->SetSelected(false);
    _selectedElement = &element;
    _selectedEntry = element.Entry();
    element.SetSelected(true);
    if (!_selectedEntry->IsPartial()) OnContentReceived(_selectedEntry);
    // Urgent news come with their text, but are read only now.
    if (_selectedEntry->IsPartial() || !_selectedEntry->Watched()) _service->LoadFullNotification(_selectedEntry->Id);
}

void NotificationBoardPanel::OnContentReceived(const NotificationBoardService::EntryRef& entry) {
    if (!_selectedEntry || _selectedEntry->Id != entry->Id) return;
    _content->Object().SetActive(true);
    _content->SetContent(entry);
}

void NotificationBoardPanel::RemoveCurrent() {
    _content->Object().SetActive(false);  // until the next one's text is there
    if (auto entry = std::exchange(_selectedEntry, {})) _service->Remove(entry);
}

}  // namespace Corvane::Falvora::UI
