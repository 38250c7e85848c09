#include "tutorial/ui/TutorialRewardsPanel.h"

#include "core/scene/SceneObjectUtils.h"
#include "ui/framework/popups/UIPopupRewardItem.h"

namespace Corvane::Falvora::Tutorial {

void TutorialRewardsPanel::Describe(Type<TutorialRewardsPanel>& type) {
    type.Fields<&TutorialRewardsPanel::_rewardsContainer, &TutorialRewardsPanel::_itemTemplate>();
    type.Operations<&TutorialRewardsPanel::Close>();
}

void TutorialRewardsPanel::Show(bool animated) {
    Base::Show(animated);
    RewardList rewards = CollectRewards();
    SceneObjectUtils::SetListElementCount(int(rewards.size()), _rewardsContainer.Get(), _itemTemplate.Get());
    for (std::size_t index = 0; index < rewards.size(); ++index)
        _rewardsContainer->Children()[index]->Get<UIPopupRewardItem>()->Setup(rewards[index]);
}

RewardList TutorialRewardsPanel::CollectRewards() const {
    RewardList rewards;
    if (int soft = _playerProfile->Soft(); soft > 0)
        rewards.push_back(std::make_shared<Reward>(RewardType::Soft, soft, soft));
    if (int hard = _playerProfile->Hard(); hard > 0)
        rewards.push_back(std::make_shared<Reward>(RewardType::Hard, hard, hard));
    if (auto chest = _playerProfile->Chests().FirstNotOpenned())
        rewards.push_back(std::make_shared<Reward>(RewardType::Chest, 1, chest->Id));
    return rewards;
}

void TutorialRewardsPanel::Close() {
    if (Shown()) _stateManager->ChangeState(UiPanel::MainMenu);
}

}  // namespace Corvane::Falvora::Tutorial
