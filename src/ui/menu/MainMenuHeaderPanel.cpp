#include "ui/menu/MainMenuHeaderPanel.h"

#include <algorithm>

#include "core/scene/SceneObjectUtils.h"
#include "data/StaticGameData.h"
#include "engine/anim/Animator.h"
#include "engine/scene/Time.h"
#include "engine/ui/Control.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/framework/UiStateManager.h"

namespace Corvane::Falvora::UI {

static const NameId HideState("Hide");

void MainMenuHeaderPanel::Describe(Type<MainMenuHeaderPanel>& type) {
    using Self = MainMenuHeaderPanel;
    type.Fields<&Self::_backButtonAnimator, &Self::_playerLevelFillWhite, &Self::_playerLevelFillOrange,
                &Self::_bankButton, &Self::_playerLevel, &Self::_playerLevelNext, &Self::_playerName,
                &Self::_playerRank, &Self::_buttonBack, &Self::_buttonSettings, &Self::_profileButton>();
    type.Operations<&Self::GoBack, &Self::GoToMarket, &Self::GoToMarketSoft, &Self::GoToMarketHard, &Self::GoToProfile,
                    &Self::OpenSettings>();
}

void MainMenuHeaderPanel::GoBack() {
    UpdateTexts();
    _stateManager->GoBack();
}

void MainMenuHeaderPanel::GoToMarket() {
    _stateManager->ChangeState(UiPanel::Bank);
}

void MainMenuHeaderPanel::GoToProfile() {
    _stateManager->ChangeState(UiPanel::Profile);
}

void MainMenuHeaderPanel::OpenSettings() {
    _stateManager->ChangeState(UiPanel::Settings);
}

Rect* MainMenuHeaderPanel::GetBackButton() const {
    return _buttonBack ? _buttonBack->Get<Rect>() : nullptr;
}

void MainMenuHeaderPanel::OnStart() {
    _stateManager->OnStateChanged.Subscribe(this, &MainMenuHeaderPanel::OnStateChanged);
    UpdateLayout();
}

void MainMenuHeaderPanel::OnEnable() {
    UpdateLayout();
    UpdateTexts();
    for (auto& bar : {_playerLevelFillWhite, _playerLevelFillOrange}) {
        bool isOfLevelBefore = PlayerLevelFillValue() < bar->FillAmount();
        if (isOfLevelBefore) bar->SetFillAmount(0);
    }
    _playerProfile->OnUpdated.Subscribe(this, &MainMenuHeaderPanel::UpdateTexts);
}

void MainMenuHeaderPanel::OnDisable() {
    _playerProfile->OnUpdated.Unsubscribe(this, &MainMenuHeaderPanel::UpdateTexts);
}

void MainMenuHeaderPanel::OnStateChanged(UiPanel, UiPanel) {
    if (Object().IsActive()) UpdateLayout();
}

void MainMenuHeaderPanel::UpdateLayout() {
    UiPanel state = _stateManager->CurrentState();
    if (_bankButton) _bankButton->Object().SetActive(state != UiPanel::Bank);
    _backButtonAnimator->SetBool(HideState, state == _stateManager->RootState());
}

void MainMenuHeaderPanel::UpdateTexts() {
    _playerName->SetText(_playerProfile->Name());
    const int64_t level = _playerProfile->Level();
    _playerLevel->SetText(std::to_string(level));
    _playerLevelNext->SetText(_staticData->GameData()->IsHighestLevel(level) ? "" : std::to_string(level + 1));
}

float MainMenuHeaderPanel::PlayerLevelFillValue() const {
    int needed = _playerProfile->ExpToLevel();
    return needed > 0 ? float(_playerProfile->Experience()) / float(needed) : 1;
}

static void MoveBar(Image& bar, float target, float& speed, float smoothTime) {
    constexpr float Unseen = 0.0005f;
    float fill = SmoothDamp(bar.FillAmount(), target, speed, smoothTime, Time::Delta());
    bar.SetFillAmount(std::abs(fill - target) < Unseen ? target : fill);
}

void MainMenuHeaderPanel::OnFrame() {
    float fill = std::min(PlayerLevelFillValue(), 1.0f);
    MoveBar(*_playerLevelFillWhite, fill, _playerLevelFillValueWhiteRef, 0.5f);
    MoveBar(*_playerLevelFillOrange, fill, _playerLevelFillValueOrangeRef, 1);
    if (std::exchange(_shownId, _playerProfile->Id()) != _playerProfile->Id()) {
        _playerRank->SetText("id " + std::to_string(_shownId));
    }
    if (_stateManager->CurrentState() != _lastState) SwitchButtons();
}

/// The hub has nowhere to go back to; it shows the settings there.
void MainMenuHeaderPanel::SwitchButtons() {
    _lastState = _stateManager->CurrentState();
    bool isHub = _lastState == UiPanel::MainMenu;
    SceneObjectUtils::SetActiveFast(_buttonSettings.Get(), isHub);
    SceneObjectUtils::SetActiveFast(_buttonBack.Get(), !isHub);
}

}  // namespace Corvane::Falvora::UI
