#pragma once

#include "core/ITutorialTriggers.h"
#include "data/tables/TablesManager.h"
#include "ui/framework/popups/UIPopupsManager.h"
#include "ui/hangar/HangarPanel.h"

namespace Corvane::Falvora::UI {

class UiUpgradeGroupSelector;

/// Raises one of the player's items by a level in one of its upgrade groups, for upgrade points. The level rises as
/// soon as he asks; it falls back if the attempt fails. If the answer is lost, the next profile gives it.
class UpgradePanelBase : public HangarPanel {
public:
    using Base = HangarPanel;
    static void Describe(Type<UpgradePanelBase>& type);
    void Init(UIPopupsManager& popupManager, AnalyticsService& analytics, TablesManager& tablesManager,
              ITutorialTriggers& tutorialService);

    void Hide(bool animated) override;

    void OnGroupSelected(int groupId);
    void OnLevelSelected(int groupId, int levelID);
    /// With too few points it leads to where they are sold.
    void OnUpgradeClicked();
    /// What the points are good for, in a bubble at their icon.
    void ShowHint();

    // For the tutorial.
    void SkipNextConfirmationWindow() { _skipConfirmationWindow = true; }
    Rect* GetConfirmUpgradeButton() const;

    bool IsWaiting() const { return _isWaiting; }
    int PointsCount() const;
    std::vector<ParameterId> GroupParameters() const;

    int CurrentGroupId = 0;
    int CurrentLevelId = 0;

    void OnCreate() override;
    void OnFrame() override;

protected:
    /// The item that was shown last keeps its group, unless that has reached its end.
    void Setup(std::shared_ptr<ItemModel> item);
    /// Shows the group's statistics beside those that the item would have with this level in it.
    virtual void CompareWithLevel(int level) = 0;
    virtual TutorialTriggerType UpgradeTrigger() const = 0;

private:
    /// All that the answer needs, whatever the panel shows by then.
    struct Request {
        std::shared_ptr<ItemModel> item;
        int groupId, fromLevel;
        int pointsKey, price;
    };

    void UpdateUi();
    void OnProfileUpdated();
    /// None at the group's end.
    std::optional<int> NextPrice() const;
    void ShowAddPointsPanel();
    void RequestUpgrade(int price);
    void OnOutcome(const Request& request, Outcome outcome);
    void Conclude(const Request& request, bool result);
    void Report(const Request& request, bool result);

    Ref<Button> _upgradeButton;
    Ref<SceneObject> _lastLevelNotice;  // in its place
    Ref<Text> _upgradePriceText, _upgradePoints;
    Ref<Image> _upgradePriceIcon, _upgradePointsIcon;
    Ref<UiUpgradeGroupSelector> _upgradeGroupSelector;

    std::shared_ptr<ItemModel> _item;
    std::shared_ptr<const UpgradePoints> _currentPoints;
    std::optional<int> _shownPoints;
    bool _isWaiting = false;     // for the server's answer
    bool _hasSucceeded = false;  // as that has told
    bool _skipConfirmationWindow = false;

    UIPopupsManager* _popupManager = nullptr;
    AnalyticsService* _analytics = nullptr;
    TablesManager* _tablesManager = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
};

}  // namespace Corvane::Falvora::UI
