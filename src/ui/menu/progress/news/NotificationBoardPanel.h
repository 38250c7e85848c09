#pragma once

#include "services/news/NotificationBoardService.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

class NotificationBoardContent;
class NotificationListElement;

/// The news: headlines at the left, the chosen one in full beside them.
class NotificationBoardPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static void Describe(Type<NotificationBoardPanel>& type);
    void Init(NotificationBoardService& service);

    void SelectAndOpen(NotificationListElement& element);
    void RemoveCurrent();
    void RemoveAll() { _service->RemoveAllRedundant(); }

    void Show(bool animated) override;
    void Hide(bool animated) override;

private:
    void Setup();
    void OnContentReceived(const NotificationBoardService::EntryRef& entry);

    Ref<SceneObject> _listContainer, _boardGroup, _emptyGroup;
    Ref<NotificationListElement> _elementTemplate;
    Ref<NotificationBoardContent> _content;

    Ref<NotificationListElement> _selectedElement;
    NotificationBoardService::EntryRef _selectedEntry;
    NotificationBoardService* _service = nullptr;
};

}  // namespace Corvane::Falvora::UI
