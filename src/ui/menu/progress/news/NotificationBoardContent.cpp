#include "ui/menu/progress/news/NotificationBoardContent.h"

#include "core/scene/SceneObjectUtils.h"
#include "engine/keeping/Localization.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "ui/framework/popups/UIPopupRewardItem.h"

namespace Corvane::Falvora::UI {

void NotificationBoardContent::Describe(Type<NotificationBoardContent>& type) {
    using Self = NotificationBoardContent;
    type.Fields<&Self::_title, &Self::_date, &Self::_text, &Self::_rewardsSection, &Self::_rewardsContainer,
                &Self::_takeButton, &Self::_takenPlaceholder, &Self::_removeButton, &Self::_rewardTemplate>();
    type.Operations<&Self::TakeReward>();
}

void NotificationBoardContent::Init(NotificationBoardService& service) {
    _service = &service;
    service.OnMessageContentRecieved.Subscribe(this, &NotificationBoardContent::OnContentReceived);
}

std::string NotificationBoardContent::DateOf(const NotificationBoardEntry& entry) {
    return Localization::Current().ShortDate(DateTime::FromUnixSeconds(double(entry.Date)));
}

std::string NotificationBoardContent::Wording(const std::string& sent) {
    const std::string* translated = Localization::Current().Find(sent);
    return translated ? *translated : sent;
}

void NotificationBoardContent::SetContent(NotificationBoardService::EntryRef entry) {
    if (!_entry || _entry->Id != entry->Id) _text->Object().GetAbove<ScrollView>()->SetVerticalPosition(1);
    _entry = std::move(entry);
    _title->SetText(Wording(_entry->Title));
    _date->SetText(DateOf(*_entry));
    _text->SetText(Wording(_entry->Content.value_or("")));

    RewardList rewards = _entry->Rewards.value_or(RewardList());
    bool isTaken = _entry->RewardTaken();
    _takeButton->SetActive(!isTaken);
    _takenPlaceholder->SetActive(isTaken);
    _rewardsSection->SetActive(!rewards.empty());
    SceneObjectUtils::SetActiveFast(_removeButton.Get(), isTaken || rewards.empty());
    auto cells = SceneObjectUtils::SetElementList(int(rewards.size()), _rewardsContainer.Get(), _rewardTemplate.Get());
    for (std::size_t i = 0; i < rewards.size(); ++i) cells[i]->Setup(rewards[i], isTaken);
}

void NotificationBoardContent::OnEnable() {
    if (_entry) SetContent(_entry);
}

void NotificationBoardContent::OnContentReceived(const NotificationBoardService::EntryRef& entry) {
    if (_entry && _entry->Id == entry->Id) SetContent(entry);
}

void NotificationBoardContent::TakeReward() {
    if (!_entry) return;
    _service->TakeReward(_entry->Id);
    _service->LoadFullNotification(_entry->Id);
}

}  // namespace Corvane::Falvora::UI
