#pragma once

#include "data/quests/Quest.h"
#include "engine/ui/Tween.h"
#include "ui/menu/progress/TimeLeftText.h"
#include "ui/menu/progress/quests/QuestClaimAnimationHandler.h"

namespace Corvane::Falvora::UI {

class ChestRewardItem;
class QuestTaskItem;

/// One quest: its tasks, the chests that their points lead to, and the time that is left.
class QuestItem : public Component {
public:
    static constexpr int QUEST_PROGRESS_STEP = 20;  // points from chest to chest

    static void Describe(Type<QuestItem>& type);

    /// Its rows stay what they are while a reward is flying. Without a quest it is empty.
    void SetupQuest(std::shared_ptr<Quest> quest, Callback<> onTaskClaimed);
    // Each may be none.
    QuestTaskItem* GetBestCompletedTaskByScore() const;
    ChestRewardItem* GetFirstAvailableChestItem() const;

    void ResetScroll();
    void ResetClaimAnimationHandler() { _claimHandler.Clear(); }
    void AnimateNextProgressChange() { _animateProgress = true; }

    /// Of the piece of the bar on which that chest stands.
    static float GetChestFill(int chest, int chestCount, float progress);

    void OnEnable() override;
    void OnFrame() override;

private:
    void ShowQuest();
    void SetupChests();
    void SetupTasks();
    void OnTaskClaimed();
    void UpdateProgress(float progress);
    void AnimateProgress(float progress);

    Ref<QuestTaskItem> _taskTemplate;
    Ref<SceneObject> _tasksContainer;
    std::vector<Ref<ChestRewardItem>> _chests;
    Ref<Text> _timer, _questPoints;
    Ref<SceneObject> _attention, _noTasks;
    Ref<ScrollView> _scroll;
    float _progressDuration = 0.5f;
    Ease _progressEase = Ease::OutCubic;

    std::shared_ptr<Quest> _quest, _shown;  // the latter by the rows and chests
    std::vector<Ref<QuestTaskItem>> _tasks;
    int _chestCount = 0;  // those in use
    TimeLeftText _timeLeft;
    float _lastProgress = 0;
    bool _animateProgress = false;
    Tween _progressTween;
    Callback<> _onTaskClaimed;
    QuestClaimAnimationHandler _claimHandler;
};

}  // namespace Corvane::Falvora::UI
