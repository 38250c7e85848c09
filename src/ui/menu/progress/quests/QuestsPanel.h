#pragma once

#include "core/ITutorialTriggers.h"
#include "data/GameServerInterfaces.h"
#include "services/quests/QuestService.h"
#include "services/rewards/RewardsManager.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora::UI {

class QuestItem;
class UITabs;

/// The daily and the weekly quest, each on its tab.
class QuestsPanel : public UiPanelBehaviour {
public:
    using Base = UiPanelBehaviour;
    static constexpr const char* DAILY_TAB_NAME = "Daily";
    static constexpr const char* WEEKLY_TAB_NAME = "Weekly";

    static void Describe(Type<QuestsPanel>& type);
    void Init(QuestService& questService, AnalyticsService& analytics, RewardsManager& rewardsManager,
              ITutorialTriggers& tutorialService, IDynamicDataAccessor& server, ICommonNetworkManager& rewards);

    // For the tutorial, which points at them: on the open tab. Each may be none.
    Rect* GetCompletedQuestButton() const;
    Rect* GetAvailableChestButton() const;

    void Show(bool animated) override;
    void Hide(bool animated) override;
    void OnFrame() override;

private:
    void UpdateQuests();
    void ChooseTab();
    void OnTaskClaimed();
    QuestItem* OpenQuest() const;

    Ref<QuestItem> _dailyQuest, _weeklyQuest;
    Ref<CanvasGroup> _canvasGroup;
    Ref<UITabs> _tabs;

    ManualRewardFilter _rewardFilter;  // a task's reward has flown to its counter, and needs no popup
    bool _awaitsFirstList = false;     // since it was opened
    bool _awaitsRenewal = false;

    QuestService* _questService = nullptr;
    AnalyticsService* _analytics = nullptr;
    RewardsManager* _rewardsManager = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
};

}  // namespace Corvane::Falvora::UI
