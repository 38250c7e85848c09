#include "ui/menu/progress/quests/QuestItem.h"

#include <algorithm>

#include "core/scene/SceneObjectUtils.h"
#include "engine/ui/ScrollView.h"
#include "ui/menu/ChestRewardItem.h"
#include "ui/menu/progress/quests/QuestTaskItem.h"

namespace Corvane::Falvora::UI {

void QuestItem::Describe(Type<QuestItem>& type) {
    using Self = QuestItem;
    type.Fields<&Self::_taskTemplate, &Self::_tasksContainer, &Self::_chests, &Self::_timer, &Self::_questPoints,
                &Self::_attention, &Self::_noTasks, &Self::_scroll, &Self::_progressDuration, &Self::_progressEase>();
}

void QuestItem::SetupQuest(std::shared_ptr<Quest> quest, Callback<> onTaskClaimed) {
    _onTaskClaimed = std::move(onTaskClaimed);
    _quest = std::move(quest);
    if (!_claimHandler.HasActiveAnimations()) ShowQuest();
}

/// A list that came while a reward flew was kept back. If he has closed the tab then, no other follows to be shown.
void QuestItem::OnEnable() {
    if (_shown != _quest) ShowQuest();
}

void QuestItem::ShowQuest() {
    _shown = _quest;
    SetupTasks();
    SetupChests();

    int progress = _quest ? _quest->QuestProgress() : 0;
    _animateProgress ? AnimateProgress(float(progress)) : UpdateProgress(float(progress));
    _questPoints->SetText(std::to_string(progress));
    SceneObjectUtils::SetActiveFast(_attention.Get(), _quest && (_quest->HasReward() || _quest->HasChest()));
    if (!_quest) _timeLeft.Clear(*_timer);
}

void QuestItem::SetupTasks() {
    int count = _quest ? int(_quest->Tasks().size()) : 0;
    auto rows = SceneObjectUtils::SetElementList(count, _tasksContainer.Get(), _taskTemplate.Get());
    _noTasks->SetActive(rows.empty());
    _tasks.assign(rows.begin(), rows.end());
    for (int i = 0; i < count; ++i)
        rows[i]->SetupItem(_quest->Tasks()[i], _claimHandler, {this, &QuestItem::OnTaskClaimed});
}

void QuestItem::SetupChests() {
    _chestCount = _quest ? int(std::min(_quest->QuestRewards.size(), _chests.size())) : 0;
    for (int i = 0; i < int(_chests.size()); ++i) {
        _chests[i]->Object().SetActive(i < _chestCount);
        if (i < _chestCount) _chests[i]->Initialize(i, _quest->QuestRewards[i], _quest->Key);
    }
}

void QuestItem::OnTaskClaimed() {
    AnimateNextProgressChange();
    _onTaskClaimed();
}

/// A piece reaches from halfway to its chest until halfway to the next. The first begins at nothing, and fills more
/// slowly until its chest is reached.
float QuestItem::GetChestFill(int chest, int chestCount, float progress) {
    constexpr float Step = QUEST_PROGRESS_STEP, FirstSpan = 30, SlowFirstSpan = 45;
    float points = std::min(float(chestCount) * Step, progress);
    if (chest == 0) return std::clamp(points / (points < Step ? SlowFirstSpan : FirstSpan), 0.0f, 1.0f);
    return std::clamp((points - (Step * float(chest) + Step / 2)) / Step, 0.0f, 1.0f);
}

void QuestItem::UpdateProgress(float progress) {
    _lastProgress = progress;
    for (int i = 0; i < _chestCount; ++i) _chests[i]->SetFillAmount(GetChestFill(i, _chestCount, progress));
}

void QuestItem::AnimateProgress(float progress) {
    _progressTween.Kill();
    _progressTween =
        Tween::Start(_lastProgress, progress, {_progressDuration, _progressEase}, {this, &QuestItem::UpdateProgress});
}

QuestTaskItem* QuestItem::GetBestCompletedTaskByScore() const {
    QuestTaskItem* best = nullptr;
    for (auto& task : _tasks)
        if (task->IsCompleted() && (!best || task->Score() > best->Score())) best = task.Get();
    return best;
}

ChestRewardItem* QuestItem::GetFirstAvailableChestItem() const {
    for (int i = 0; i < _chestCount; ++i)
        if (_chests[i]->Status() == QuestRewardStatus::Completed) return _chests[i].Get();
    return nullptr;
}

void QuestItem::ResetScroll() {
    _scroll->SetVerticalPosition(1);
}

void QuestItem::OnFrame() {
    if (_quest) _timeLeft.Show(*_timer, std::max<int64_t>(_quest->SecondsToResetRealtime(), 0));
}

}  // namespace Corvane::Falvora::UI
