#include "ui/menu/ChestRewardItem.h"

#include "core/ITutorialTriggers.h"
#include "engine/anim/Animator.h"
#include "engine/scene/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/framework/popups/HintPosition.h"

namespace Corvane::Falvora::UI {

void ChestRewardItem::Describe(Type<ChestRewardItem>& type) {
    using Self = ChestRewardItem;
    type.Fields<&Self::_selection, &Self::_progress, &Self::_number, &Self::_icon, &Self::_complete,
                &Self::_dailyCircle, &Self::_shaker, &Self::_hintPosition>();
    type.Operations<&Self::OnClickChest, &Self::ShowHint>();
}

void ChestRewardItem::Init(QuestService& questService, UiStateManager& uiStateManager,
                           ITutorialTriggers& tutorialService) {
    _questService = &questService;
    _uiStateManager = &uiStateManager;
    _tutorialService = &tutorialService;
}

void ChestRewardItem::Initialize(int number, std::shared_ptr<QuestReward> reward, int questKey) {
    _questReward = std::move(reward);
    _questKey = questKey;
    _rewardIndex = number;
    _lastRequestTime = 0;

    bool isReceived = Status() == QuestRewardStatus::RewardReceived, isReady = Status() == QuestRewardStatus::Completed;
    _dailyCircle->SetActive(isReceived || isReady);
    _icon->SetColor({1, 1, 1, isReceived ? 0.3f : 1.0f});
    _complete->SetActive(isReceived);
    _selection->SetActive(isReady);
    _shaker->SetEnabled(isReady);
    _icon->Object().SetLocalRotation(NoRotation);  // it may have been stopped in the middle of a shake
    _number->SetText(std::to_string((number + 1) * PointsPerChest));
}

void ChestRewardItem::SetFillAmount(float fillAmount) {
    _progress->SetValue(fillAmount);
}

void ChestRewardItem::OnClickChest() {
    if (Status() != QuestRewardStatus::Completed) return ShowHint();
    if (Time::Now() - _lastRequestTime <= CLAIM_RETRY_INTERVAL) return;
    _lastRequestTime = Time::Now();
    _questService->GetChestReward(_questKey, _rewardIndex, {this, [this](Outcome outcome) {
                                                                if (outcome != Outcome::Answered) _lastRequestTime = 0;
                                                            }});
    _tutorialService->HandleTutorialTrigger(TutorialTriggerType::QuestChestClaimed, "");
}

void ChestRewardItem::ShowHint() {
    if (_questReward) _uiStateManager->ShowRewardsHint(_questReward->Rewards, *_hintPosition, HintPosition::Bottom);
}

}  // namespace Corvane::Falvora::UI
