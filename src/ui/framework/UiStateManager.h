#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/rewards/Reward.h"
#include "engine/base/Dictionary.h"
#include "ui/framework/UiPanelBehaviour.h"

namespace Corvane::Falvora {

inline namespace Model {
struct ChestReward;
}

inline namespace Services {
class QuestService;
class TablesManager;
}  // namespace Services

inline namespace Tutorial {
class ITutorialTriggers;
enum class TutorialTriggerType;
}  // namespace Tutorial

inline namespace UI {

class ScreenFade;
class UiStateManagersContainer;
enum class HintPosition;

/// Owns the panels of a scene; there is one in each, on the object below which they stand. One panel is the current
/// state, its companions are open beside it, and popups may be, too. It remembers the way back, and tells the tutorial
/// about every panel that opens or closes. Scenes derive their own: it sets the root state when it is created and asks
/// for the first one when it starts.
class UiStateManager : public Component {
public:
    static void Describe(Type<UiStateManager>& type);
    void Init(ScreenFade& screenFade, UiStateManagersContainer& container, TablesManager& tablesManager,
              QuestService& questService, ITutorialTriggers& tutorialService);

    // From one panel, or `Undefined`, to another.
    Event<UiPanel, UiPanel> OnStateChanging;
    Event<UiPanel, UiPanel> OnStateChanged;

    UiPanel RootState() const { return _rootState; }
    UiPanel CurrentState() const { return _currentPanel ? _currentPanel->Id : UiPanel::Undefined; }
    /// Where `GoBack` leads.
    UiPanel PreviousState() const;
    /// The target of the switch that was started last, in whatever scene.
    static UiPanel NextState();
    /// A faded or animated switch is under way.
    bool IsSwitching() const { return _stateChangeInProgress; }
    bool IsAnimatingPanel() const { return _currentPanel && _currentPanel->IsAnimating(); }
    bool IsPanelOpenedNow(UiPanel panel) const;
    /// Now rewards may pop up: no other news are on the screen, or about to be.
    static bool ShowRewards();

    /// This scene knows the panel; it may not be made yet.
    bool HasPanel(UiPanel id) const;
    /// Made when first asked for. Throws ArgumentError if the scene has no such panel.
    UiPanelBehaviour& GetPanel(UiPanel id);
    /// None if it is of another kind.
    template <class T>
    T* GetPanel(UiPanel id) {
        return dynamic_cast<T*>(&GetPanel(id));
    }
    /// Makes it ahead of its first use; an error if it is there already.
    void PreloadPanel(UiPanel id) { CreatePanel(id).Object().SetActive(false); }

    /// Refused, with an error in the log, while a faded or animated switch is under way.
    void ChangeState(UiPanel newState, UiStateSwitchMode mode = UiStateSwitchMode::Animation, bool saveCurrent = true);
    void GoBack(UiStateSwitchMode mode = UiStateSwitchMode::Animation);
    /// Only puts it on the way back: behind the current state, or as the last one.
    void InjectHistory(UiPanel newState, bool beforeCurrent = false);
    /// Puts it at the very end of the way back. If there is none, it is shown now. Waits for the end of a switch.
    void InjectFirst(UiPanel newState);

    // Beside the current state.
    virtual void ShowAdditionalPanel(UiPanel id, bool animatePanels);
    virtual void HideAdditionalPanel(UiPanel id, bool animatePanels);
    /// True if it still moves out.
    bool HidePanel(UiPanelBehaviour& panel, bool animatePanels);
    /// Draws panels with a higher priority over the others; after a priority has changed.
    void UpdatePanelsOrder();

    /// A bubble that points at the icon and explains it. With a text size of 0 that of the last hint stays.
    void ShowHint(const std::string& hintHeader, const std::string& hintText, const Rect& icon,
                  HintPosition hintPosition, int textSize = 0);
    void ShowHint(const Reward& reward, const Rect& icon, HintPosition hintPosition);
    void ShowHint(const ChestReward& reward, const Rect& icon, HintPosition hintPosition);
    void ShowRewardsHint(const RewardList& rewards, const Rect& icon, HintPosition hintPosition);
    void ShowBadgeHint(const std::string& header, const std::string& description, const RewardList& rewards,
                       const Rect& icon, HintPosition hintPosition);

    virtual bool CanShowQuestNotification() const { return false; }
    void ShowQuestNotification(const std::string& taskName, int taskGoal);

protected:
    void SetRootState(UiPanel state) { _rootState = state; }

private:
    template <class Hint, class... Content>
    void OpenHint(UiPanel id, const Content&... content);
    UiPanelBehaviour& CreatePanel(UiPanel id);
    const Template* FindTemplate(UiPanel id) const;

    bool RefuseDuringSwitch(UiPanel newState, UiStateSwitchMode mode) const;
    void SetState(UiPanelBehaviour& next, UiStateSwitchMode mode);
    void SetStateInstant(UiPanelBehaviour& next);
    Routine SetStateFaded(Ref<UiPanelBehaviour> next);
    Routine SetStateAnimated(Ref<UiPanelBehaviour> next);
    Routine InjectFirstAfterSwitch(UiPanel newState);
    Routine HidePanelWithDelay(Ref<UiPanelBehaviour> panel, bool animatePanels);
    void Swap(UiPanelBehaviour& next);

    bool HideCurrentPanels(const UiPanelBehaviour& next, bool animatePanels);
    void ShowPanels(UiPanelBehaviour& next, bool animatePanels);
    void Open(UiPanelBehaviour& panel, bool animatePanels);
    void TellTutorial(TutorialTriggerType type, UiPanel panel);

    std::vector<std::shared_ptr<Template>> _panelsToCreate;
    UiPanel _rootState = UiPanel::Undefined;
    Dictionary<UiPanel, UiPanelBehaviour*> _createdPanelsById;  // they live as long as this
    std::vector<UiPanelBehaviour*> _sortedPanelsList;           // as they are drawn
    std::vector<UiPanelBehaviour*> _openedPanelsList;           // in the order in which they were opened
    std::vector<UiPanel> _statesHistory;                        // the current one is the last
    UiPanelBehaviour* _currentPanel = nullptr;
    bool _stateChangeInProgress = false;

    ScreenFade* _screenFade = nullptr;
    TablesManager* _tablesManager = nullptr;
    ITutorialTriggers* _tutorialService = nullptr;
};

}  // namespace UI
}  // namespace Corvane::Falvora
