#pragma once

#include "services/quests/QuestService.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

/// A chest on the way through a quest. Pressed, it gives what it holds once the player has come that far, and tells
/// before that what it will be.
class ChestRewardItem : public Component {
public:
    static void Describe(Type<ChestRewardItem>& type);
    void Init(QuestService& questService, UiStateManager& uiStateManager, ITutorialTriggers& tutorialService);

    /// The chests of a quest are numbered from 0.
    void Initialize(int number, std::shared_ptr<QuestReward> reward, int questKey);
    /// Of the bar up to this chest.
    void SetFillAmount(float fillAmount);
    QuestRewardStatus Status() const { return _questReward ? _questReward->Status : QuestRewardStatus::Available; }

    /// Where the chest itself stands.
    Rect* GetButton() const { return _hintPosition.Get(); }

    void OnClickChest();
    void ShowHint();

private:
    static constexpr float CLAIM_RETRY_INTERVAL = 5;  // seconds
    static constexpr int PointsPerChest = 20;

    Ref<SceneObject> _selection;
    Ref<Slider> _progress;
    Ref<Text> _number;
    Ref<Image> _icon;
    Ref<SceneObject> _complete, _dailyCircle;
    Ref<Animator> _shaker;
    Ref<Rect> _hintPosition;

    std::shared_ptr<QuestReward> _questReward;
    int _questKey = 0, _rewardIndex = 0;
    float _lastRequestTime = 0;
    QuestService* _questService = nullptr;
    UiStateManager* _uiStateManager = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
};

}  // namespace Corvane::Falvora::UI
