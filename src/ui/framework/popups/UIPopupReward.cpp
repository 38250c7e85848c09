#include "ui/framework/popups/UIPopupReward.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/keeping/Localization.h"
#include "engine/scene/World.h"
#include "engine/ui/Control.h"
#include "engine/ui/ScrollView.h"

namespace Corvane::Falvora::UI {

void UIPopupReward::Describe(Type<UIPopupReward>& type) {
    using Self = UIPopupReward;
    type.Fields<&Self::_rewardContent, &Self::_rewardReferenceItem, &Self::_confirmButton>();
}

static bool IsCompensated(const std::shared_ptr<Reward>& reward) {
    return reward->CompensationAmount > 0;
}

static RewardList WithCompensations(const RewardList& rewards) {
    RewardList all;
    for (auto& reward : rewards) {
        all.push_back(reward);
        if (IsCompensated(reward))
            all.push_back(std::make_shared<Reward>(RewardType::Hard, 0, reward->CompensationAmount));
    }
    return all;
}

/// Each kind whose amounts can be added stands there once.
static RewardList MergeRewards(const RewardList& rewards) {
    RewardList merged;
    for (auto& reward : rewards) {
        auto isSameKind = [&](auto& shown) {
            return shown->RewardType == reward->RewardType && shown->TypeValue() == reward->TypeValue();
        };
        auto same = reward->IsCountInValue() ? std::ranges::find_if(merged, isSameKind) : merged.end();
        if (same == merged.end()) {
            merged.push_back(std::make_shared<Reward>(*reward));
        } else {
            (*same)->MergeReward(*reward);
        }
    }
    return merged;
}

void UIPopupReward::Setup(const std::shared_ptr<const PopupData>& data) {
    Base::Setup(data);
    if (data->Rewards.empty()) return;
    const bool hasSome = std::ranges::any_of(data->Rewards, IsCompensated);
    SetupReward(data->Rewards, hasSome ? Translate("UIGoldForSecond") : "");
}

void UIPopupReward::SetupReward(const RewardList& rewardList, const std::string& message) {
    ClearRewards();
    _rewardReferenceItem->Object().SetActive(false);
    Write(_headerText, ToUpper(Translate("UIYouGotReward")));
    Write(_messageText, message);
    for (auto& reward : MergeRewards(WithCompensations(rewardList))) {
        auto& item =
            GetWorld().Instantiate<UIPopupRewardItem>(_rewardReferenceItem->Object(), {.parent = _rewardContent.Get()});
        item.Setup(reward, IsCompensated(reward));
        item.Object().SetActive(true);
        _rewardItems.push_back(&item);
    }
    if (auto* scroll = _rewardContent->GetAbove<ScrollView>()) scroll->SetHorizontalPosition(0);
}

void UIPopupReward::ClearRewards() {
    for (auto& item : _rewardItems)
        if (item) item->Object().Destroy();
    _rewardItems.clear();
}

}  // namespace Corvane::Falvora::UI
