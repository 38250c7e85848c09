#pragma once

#include "engine/scene/Component.h"
#include "services/news/NotificationBoardService.h"

namespace Corvane::Falvora::UI {

class UIPopupRewardItem;

/// One piece of news in full, with the rewards that it brings.
class NotificationBoardContent : public Component {
public:
    static void Describe(Type<NotificationBoardContent>& type);
    void Init(NotificationBoardService& service);

    void SetContent(NotificationBoardService::EntryRef entry);
    void TakeReward();

    /// In the language that the player speaks by now.
    void OnEnable() override;

    /// The day on which it was written, as the player's language writes days.
    static std::string DateOf(const NotificationBoardEntry& entry);
    /// The server sends either the words themselves, or a term for them in the player's language.
    static std::string Wording(const std::string& sent);

private:
    void OnContentReceived(const NotificationBoardService::EntryRef& entry);

    Ref<Text> _title, _date, _text;
    Ref<SceneObject> _rewardsSection, _rewardsContainer, _takeButton, _takenPlaceholder;
    Ref<SceneObject> _removeButton;  // may be missing
    Ref<UIPopupRewardItem> _rewardTemplate;

    NotificationBoardService::EntryRef _entry;
    NotificationBoardService* _service = nullptr;
};

}  // namespace Corvane::Falvora::UI
