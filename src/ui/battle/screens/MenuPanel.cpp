#include "ui/battle/screens/MenuPanel.h"

#include "engine/input/Input.h"
#include "engine/keeping/Localization.h"
#include "ui/battle/screens/ScoresPanel.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

void MenuPanel::Describe(Type<MenuPanel>& type) {
    using Self = MenuPanel;
    type.Fields<&Self::_skipTutorialInfo, &Self::_menuButton>();
    type.Operations<&Self::OnMenuPressed, &Self::OnMenuPressedTutorial>();
}

void MenuPanel::Init(UIPopupsManager& popups, RoomManager& roomManager) {
    _popupsManager = &popups;
    _roomManager = &roomManager;
    roomManager.OnBattleFinished.Subscribe(this, &MenuPanel::OnBattleFinished);
}

void MenuPanel::SetStateOverride(BehaviourConfig config) {
    _behaviourConfig = std::move(config);
    _skipTutorialInfo->SetActive(_behaviourConfig.ShowTutorialInfo);
    _menuButton->SetActive(!_behaviourConfig.ShowTutorialInfo);
}

void MenuPanel::OnFrame() {
    const bool isAsking = _popupsManager->IsActivePopup(_popup);
    if (!isAsking && _popupsManager->AnyActivePopups()) return;  // the back key is for that one
    if (!Input::Current().TakeBack()) return;

    ScoresPanel* scores = _stateManager->GetPanel<ScoresPanel>(UiPanel::Scores);
    if (isAsking) {
        Withdraw();
    } else if (scores->IsBoardOpen()) {
        scores->Toggle(false);
    } else if (_behaviourConfig.ShowTutorialInfo) {
        OnMenuPressedTutorial();
    } else {
        OnMenuPressed();
    }
}

void MenuPanel::Ask(UiPanel popupType) {
    _behaviourConfig.OnShow();
    _popup = _popupsManager->ShowPopup({.Header = Translate(_behaviourConfig.TitleKey),
                                        .Text = Translate(MessageKey()),
                                        .Type = popupType,
                                        .OnAgree = {this, &MenuPanel::OnExitAgree},
                                        .OnCancellation = {this, &MenuPanel::OnExitCancel}});
}

/// Only who stays to the end of an online battle is paid for it, and then he has it.
std::string MenuPanel::MessageKey() const {
    const bool isPayAhead = _roomManager->IsOnline() && !_roomManager->Finished();
    const bool isUsual = _behaviourConfig.MessageKey == DEFAULT_MESSAGE_KEY;
    return isUsual && !isPayAhead ? "UIBattleExitFreeText" : _behaviourConfig.MessageKey;
}

/// Counts as a no: the tutorial stops the time for the question, and must hear that it is over.
void MenuPanel::Withdraw() {
    if (!_popupsManager->IsActivePopup(_popup)) return;
    _popupsManager->HidePopup(_popup);
    OnExitCancel();
}

/// The result screen has a way out of its own; only the back key still asks.
void MenuPanel::OnBattleFinished(const std::shared_ptr<BattleResult>&) {
    Withdraw();
    _menuButton->SetActive(false);
    _skipTutorialInfo->SetActive(false);
}

void MenuPanel::OnExitAgree() {
    _behaviourConfig.OnExit();
    _roomManager->QuitRoom();
}

}  // namespace Corvane::Falvora::UI
