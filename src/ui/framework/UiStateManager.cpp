#include "ui/framework/UiStateManager.h"

#include <algorithm>

#include "core/ITutorialTriggers.h"
#include "data/rewards/RewardTypeMethods.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/World.h"
#include "services/quests/QuestService.h"
#include "ui/framework/UiConstants.h"
#include "ui/framework/UiStateManagersContainer.h"
#include "ui/framework/loading/ScreenFade.h"
#include "ui/framework/popups/BadgePopupPanel.h"
#include "ui/framework/popups/UIPopupHint.h"
#include "ui/framework/popups/UIPopupQuestNotification.h"
#include "ui/framework/popups/UIPopupRewardsHint.h"

namespace Corvane::Falvora::UI {

static bool Lists(const UiPanelBehaviour& panel, UiPanel companion) {
    return std::ranges::find(panel.AdditionalPanels, companion) != panel.AdditionalPanels.end();
}

namespace {

struct LastSwitch {
    UiPanel target = UiPanel::Undefined;
};

}  // namespace

void UiStateManager::Describe(Type<UiStateManager>& type) {
    type.Fields<&UiStateManager::_panelsToCreate>();
}

void UiStateManager::Init(ScreenFade& screenFade, UiStateManagersContainer& container, TablesManager& tablesManager,
                          QuestService& questService, ITutorialTriggers& tutorialService) {
    _screenFade = &screenFade;
    _tablesManager = &tablesManager;
    _tutorialService = &tutorialService;
    questService.OnTaskComplete.Subscribe(this, &UiStateManager::ShowQuestNotification);
    container.RegisterStateManager(this);
}

// ---- panels ----

const Template* UiStateManager::FindTemplate(UiPanel id) const {
    for (auto& panel : _panelsToCreate) {
        auto* behaviour = panel ? panel->Get<UiPanelBehaviour>() : nullptr;
        if (behaviour && behaviour->Id == id) return panel.get();
    }
    return nullptr;
}

bool UiStateManager::HasPanel(UiPanel id) const {
    return _createdPanelsById.Contains(id) || FindTemplate(id);
}

UiPanelBehaviour& UiStateManager::GetPanel(UiPanel id) {
    auto** created = _createdPanelsById.Find(id);
    return created ? **created : CreatePanel(id);
}

UiPanelBehaviour& UiStateManager::CreatePanel(UiPanel id) {
    const Template* model = FindTemplate(id);
    if (!model) throw ArgumentError("Unexpected panel id: " + EnumToText(id));
    if (_createdPanelsById.Contains(id)) throw ArgumentError("The panel " + EnumToText(id) + " exists already");
    auto& panel = GetWorld().Instantiate<UiPanelBehaviour>(*model, {.parent = &Object()});
    _createdPanelsById.Add(id, &panel);
    _sortedPanelsList.push_back(&panel);
    UpdatePanelsOrder();
    return panel;
}

void UiStateManager::UpdatePanelsOrder() {
    std::ranges::stable_sort(_sortedPanelsList, {}, &UiPanelBehaviour::Priority);
    for (UiPanelBehaviour* panel : _sortedPanelsList) panel->Object().SetSiblingIndex(Object().ChildCount() - 1);
}

bool UiStateManager::IsPanelOpenedNow(UiPanel panel) const {
    return std::ranges::find(_openedPanelsList, panel, &UiPanelBehaviour::Id) != _openedPanelsList.end();
}

UiPanel UiStateManager::NextState() {
    return World::Own<LastSwitch>().target;
}

bool UiStateManager::ShowRewards() {
    using enum UiPanel;
    UiPanel next = NextState();
    return next != Initializing && next != Levelup && next != DailyReward;
}

void UiStateManager::TellTutorial(TutorialTriggerType type, UiPanel panel) {
    _tutorialService->HandleTutorialTrigger(type, EnumToText(panel));
}

// ---- beside the current state ----

/// A panel that fails ends no switch: even half open it becomes the current one, so that Back finds and hides it.
template <class Action>
static bool Try(UiPanelBehaviour& panel, Action action) {
    try {
        action();
        return true;
    } catch (...) {
        LogFailedCallback(typeid(panel));
        return false;
    }
}

void UiStateManager::Open(UiPanelBehaviour& panel, bool animatePanels) {
    Try(panel, [&] { panel.Show(animatePanels); });
    if (!IsPanelOpenedNow(panel.Id)) _openedPanelsList.push_back(&panel);
    TellTutorial(TutorialTriggerType::PanelOpened, panel.Id);
}

void UiStateManager::ShowAdditionalPanel(UiPanel id, bool animatePanels) {
    UiPanelBehaviour& panel = GetPanel(id);
    if (IsPanelOpenedNow(id)) return;
    for (UiPanel companion : panel.AdditionalPanels) ShowAdditionalPanel(companion, animatePanels);
    Open(panel, animatePanels);
}

void UiStateManager::HideAdditionalPanel(UiPanel id, bool animatePanels) {
    if (auto** panel = _createdPanelsById.Find(id)) HidePanel(**panel, animatePanels);
}

bool UiStateManager::HidePanel(UiPanelBehaviour& panel, bool animatePanels) {
    if (!Try(panel, [&] { panel.Hide(animatePanels); })) panel.Object().SetActive(false);
    std::erase(_openedPanelsList, &panel);
    TellTutorial(TutorialTriggerType::PanelClosed, panel.Id);
    return animatePanels && panel.HasAnimations();
}

// ---- from state to state ----

UiPanel UiStateManager::PreviousState() const {
    return _statesHistory.size() < 2 ? _rootState : _statesHistory[_statesHistory.size() - 2];
}

bool UiStateManager::RefuseDuringSwitch(UiPanel newState, UiStateSwitchMode mode) const {
    if (_stateChangeInProgress) {
        Log::Error(FormatText("Trying to change state to {0} mode {1} during another animation!", EnumToText(newState),
                              EnumToText(mode)));
    }
    return _stateChangeInProgress;
}

void UiStateManager::ChangeState(UiPanel newState, UiStateSwitchMode mode, bool saveCurrent) {
    if (RefuseDuringSwitch(newState, mode)) return;
    if (_currentPanel && newState == _currentPanel->Id) return;
    if (UiPanelMethods::IsStartPopup(NextState()) && UiPanelMethods::IsStartPopup(newState)) {
        return InjectHistory(newState, true);
    }
    if (_statesHistory.size() > 1 && newState == PreviousState()) return GoBack(mode);
    UiPanelBehaviour& next = GetPanel(newState);  // may throw, so first of all
    if (saveCurrent) InjectHistory(newState);
    SetState(next, mode);
}

void UiStateManager::GoBack(UiStateSwitchMode mode) {
    UiPanel target = PreviousState();
    if (RefuseDuringSwitch(target, mode)) return;
    if (_statesHistory.size() > 1) _statesHistory.pop_back();
    SetState(GetPanel(target), mode);
}

void UiStateManager::InjectHistory(UiPanel newState, bool beforeCurrent) {
    std::erase(_statesHistory, newState);
    bool isBefore = beforeCurrent && !_statesHistory.empty();
    _statesHistory.insert(_statesHistory.end() - isBefore, newState);
}

void UiStateManager::InjectFirst(UiPanel newState) {
    if (_stateChangeInProgress) {  // which may lead to the root, and that forgets the way back
        StartRoutine(InjectFirstAfterSwitch(newState));
        return;
    }
    if (_statesHistory.empty()) return ChangeState(newState);
    _statesHistory.insert(_statesHistory.begin(), newState);
}

Routine UiStateManager::InjectFirstAfterSwitch(UiPanel newState) {
    while (_stateChangeInProgress) co_await NextFrame();
    InjectFirst(newState);
}

void UiStateManager::SetState(UiPanelBehaviour& next, UiStateSwitchMode mode) {
    switch (mode) {
        case UiStateSwitchMode::Instant:
            SetStateInstant(next);
            break;
        case UiStateSwitchMode::Fade:
            StartRoutine(SetStateFaded(&next));
            break;
        case UiStateSwitchMode::Animation:
            StartRoutine(SetStateAnimated(&next));
            break;
        default:
            throw ArgumentOutOfRangeError("mode", EnumToText(mode));
    }
    World::Own<LastSwitch>().target = next.Id;
}

void UiStateManager::SetStateInstant(UiPanelBehaviour& next) {
    OnStateChanging(CurrentState(), next.Id);
    HideCurrentPanels(next, false);
    ShowPanels(next, false);
    Swap(next);
}

Routine UiStateManager::SetStateFaded(Ref<UiPanelBehaviour> next) {
    _stateChangeInProgress = true;
    OnStateChanging(CurrentState(), next->Id);
    _screenFade->FadeIn(UiConstants::FadeSpeedFast());
    co_await Seconds(UiConstants::FadeDurationFast());
    HideCurrentPanels(*next, false);
    ShowPanels(*next, false);
    Swap(*next);
    _screenFade->FadeOut(UiConstants::FadeSpeedFast());
    co_await Seconds(UiConstants::FadeDurationFast());
    _stateChangeInProgress = false;
}

Routine UiStateManager::SetStateAnimated(Ref<UiPanelBehaviour> next) {
    _stateChangeInProgress = true;
    OnStateChanging(CurrentState(), next->Id);
    if (HideCurrentPanels(*next, true)) co_await Seconds(UiConstants::AnimationDuration());
    ShowPanels(*next, true);
    _stateChangeInProgress = false;
    Swap(*next);
}

void UiStateManager::Swap(UiPanelBehaviour& next) {
    UiPanel previous = CurrentState();
    _currentPanel = &next;
    if (next.Id == _rootState) _statesHistory.clear();
    OnStateChanged(previous, next.Id);
}

/// Companions of both states stay as they are. True if something moves out.
bool UiStateManager::HideCurrentPanels(const UiPanelBehaviour& next, bool animatePanels) {
    if (!_currentPanel) return false;
    bool isAnimating = false;
    for (UiPanel id : _currentPanel->AdditionalPanels) {
        UiPanelBehaviour& companion = GetPanel(id);
        if (&companion == &next || Lists(next, id)) continue;
        HideAdditionalPanel(id, animatePanels);  // which a scene may refuse
        isAnimating |= animatePanels && companion.HasAnimations() && !companion.Shown();
    }
    if (Lists(next, _currentPanel->Id)) return isAnimating;
    if (!isAnimating || _currentPanel->HasAnimations()) return HidePanel(*_currentPanel, animatePanels) || isAnimating;
    StartRoutine(HidePanelWithDelay(_currentPanel, animatePanels));
    return true;
}

/// For a panel that has no way of its own to move out, while its companions do.
Routine UiStateManager::HidePanelWithDelay(Ref<UiPanelBehaviour> panel, bool animatePanels) {
    co_await Seconds(UiConstants::AnimationDuration());
    HidePanel(*panel, animatePanels);
}

void UiStateManager::ShowPanels(UiPanelBehaviour& next, bool animatePanels) {
    Open(next, animatePanels);
    for (UiPanel companion : next.AdditionalPanels) ShowAdditionalPanel(companion, animatePanels);
}

// ---- hints ----

/// Fills it first, so that it appears as it should be.
template <class Hint, class... Content>
void UiStateManager::OpenHint(UiPanel id, const Content&... content) {
    auto& hint = dynamic_cast<Hint&>(GetPanel(id));
    hint.ShowHint(content...);
    hint.Object().SetActive(true);
}

void UiStateManager::ShowHint(const std::string& hintHeader, const std::string& hintText, const Rect& icon,
                              HintPosition hintPosition, int textSize) {
    OpenHint<UIPopupHint>(UiPanel::PopupHint, hintHeader, hintText, icon, hintPosition, textSize);
}

void UiStateManager::ShowHint(const Reward& reward, const Rect& icon, HintPosition hintPosition) {
    ShowHint(RewardTypeMethods::GetHintTitle(reward, *_tablesManager),
             RewardTypeMethods::GetHintText(reward, *_tablesManager), icon, hintPosition);
}

void UiStateManager::ShowHint(const ChestReward& reward, const Rect& icon, HintPosition hintPosition) {
    ShowHint(RewardTypeMethods::GetHintTitle(reward, *_tablesManager),
             RewardTypeMethods::GetHintText(reward, *_tablesManager), icon, hintPosition);
}

void UiStateManager::ShowRewardsHint(const RewardList& rewards, const Rect& icon, HintPosition hintPosition) {
    OpenHint<UIPopupRewardsHint>(UiPanel::PopupRewardsHint, rewards, icon, hintPosition);
}

void UiStateManager::ShowBadgeHint(const std::string& header, const std::string& description, const RewardList& rewards,
                                   const Rect& icon, HintPosition hintPosition) {
    OpenHint<BadgePopupPanel>(UiPanel::PopupBadgeHint, header, description, rewards, icon, hintPosition);
}

void UiStateManager::ShowQuestNotification(const std::string& taskName, int taskGoal) {
    if (!CanShowQuestNotification()) return;
    auto& notification = *GetPanel<UIPopupQuestNotification>(UiPanel::PopupQuest);
    notification.ShowQuestComplete(taskName, taskGoal);
    notification.Object().SetActive(true);
}

}  // namespace Corvane::Falvora::UI
