#include "ui/battle/screens/ScoresPanel.h"

#include <algorithm>

#include "data/profile/PlayerProfile.h"
#include "engine/input/Input.h"
#include "engine/keeping/Localization.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/battle/BattleUiStateManager.h"
#include "ui/battle/awareness/UiCustomElement.h"
#include "ui/battle/screens/BattleRewardPanel.h"
#include "ui/battle/screens/ScoresPanelColumn.h"
#include "ui/framework/popups/UIPopupsManager.h"

namespace Corvane::Falvora::UI {

static const NameId ScoresKey("Scores");
static constexpr int FewestRows = 5, MostRows = 10;  // for which the board has room; further ones scroll

void ScoresPanel::Describe(Type<ScoresPanel>& type) {
    using Self = ScoresPanel;
    type.Fields<&Self::_scoresRoot, &Self::_leaveGroup, &Self::_toggleButton, &Self::_tablePanel, &Self::_resultScreen,
                &Self::_finalBackground, &Self::_toggleGroup, &Self::_celebration, &Self::_statisticsLabel,
                &Self::_leaveTimer, &Self::_headerMessage, &Self::_resultText, &Self::_resultBackground,
                &Self::_resultOrnaments, &Self::_board, &Self::_emptyBoardHeight, &Self::_rowHeight,
                &Self::_rewardTabToggle, &Self::_rewardsPanel, &Self::_audioSource, &Self::_victorySound,
                &Self::_defeatSound>();
    type.Operations<&Self::OnScoreClick, &Self::OnLeaveGameClick, &Self::OnRewardTabChanged>();
}

void ScoresPanel::Init(PlayerProfile& profile, RoomManager& roomManager, BattleViewSettings& battleViewSettings,
                       IProfileManager& profileManager, UIPopupsManager& popups) {
    _profile = &profile;
    _roomManager = &roomManager;
    _battleViewSettings = &battleViewSettings;
    _profileManager = &profileManager;
    _popups = &popups;
}

void ScoresPanel::OnCreate() {
    Base::OnCreate();
    _columnsList = Object().GetAllBelow<ScoresPanelColumn>(true);
    StateScoreBoard(false, false);
    _roomManager->OnBattleFinished.Subscribe(this, &ScoresPanel::OnBattleFinished);
    _profileManager->OnUserProfileUpdated.Subscribe(_rewardsPanel.Get(), &BattleRewardPanel::OnProfileUpdated);
}

/// The battle may have ended while its map was loading.
void ScoresPanel::OnStart() {
    if (auto result = _roomManager->RoundResults()) OnBattleFinished(result);
}

void ScoresPanel::OnFrame() {
    if (_waitTimer) return CountDown();
    if (Input::Current().WentDown(ScoresKey) && !_popups->AnyActivePopups()) OnScoreClick();
    if (_isFinished || !_scoresRoot->IsActiveSelf()) return;
    if (Time::Now() - _updateTime > UpdateTime) Setup(_roomManager->GameMode());
}

BattleUiStateManager& ScoresPanel::Screens() const {
    return dynamic_cast<BattleUiStateManager&>(*_stateManager);
}

// ---- the scoreboard ----

void ScoresPanel::OnScoreClick() {
    if (_scoreClickAvailable) Toggle(!_scoresRoot->IsActiveSelf());
}

void ScoresPanel::Toggle(bool x) {
    if (_isFinished) return;
    StateScoreBoard(x, false);
    if (x) Setup(_roomManager->GameMode());
    // These lie where the board has its title.
    for (UiPanel feed : {UiPanel::Messages, UiPanel::BadgeLogger})
        Screens().GetPanel(feed).Get<CanvasGroup>()->SetAlpha(x ? 0 : 1);
}

void ScoresPanel::StateScoreBoard(bool enableScoreBoard, bool finished) {
    _scoresRoot->SetActive(enableScoreBoard);
    _leaveGroup->SetActive(finished);
    _toggleButton->SetActive(!finished);
}

void ScoresPanel::Setup(VessikRoomType roomType) {
    _updateTime = Time::Now();
    const auto& results = _roomManager->RoundResults();
    _toggleGroup->SetActive(results && _roomManager->IsOnline());
    _headerMessage->SetText(results ? Translate(EnumToText(results->Outcome))
                                    : VessikRoomTypeMethods::GetLocalizedName(roomType));
    SetupColumns(_roomManager->TeamsEnabled() && roomType != VessikRoomType::DeathMatch);
}

void ScoresPanel::SetupColumns(bool hasSides) {
    const auto player = _roomManager->TryGetPlayer(_profile->Id());
    const int ownTeam = player ? player->Team() : 0;
    std::vector<RoomManager::ProfileRef> own, others;
    for (auto& profile : _roomManager->AllProfiles()) {
        if (profile->Id() >= 0) (hasSides && profile->Team() != ownTeam ? others : own).push_back(profile);
    }

    ScoresPanelColumn &first = *_columnsList.at(0), &second = *_columnsList.at(1);
    first.GeneratePlayers(std::move(own), _profile->Id());
    second.GeneratePlayers(std::move(others), _profile->Id());
    second.Object().SetActive(hasSides);
    if (!hasSides) first.ShowAsIndividuals(Translate("GameModes/PlayersDM"));

    const int rows = std::clamp(std::max(first.RowCount(), second.RowCount()), FewestRows, MostRows);
    _board->SetSize(1, _emptyBoardHeight + float(rows) * _rowHeight);
}

// ---- the result ----

void ScoresPanel::OnBattleFinished(const std::shared_ptr<BattleResult>& result) {
    if (std::exchange(_isFinished, true)) return;
    _roomManager->OnBattleFinished.Unsubscribe(this, &ScoresPanel::OnBattleFinished);
    _battleFinishTimeStamp = Time::Now();
    _waitTimer = true;
    _rewardsPanel->SetLeaveTime(_battleFinishTimeStamp + LeaveTime);

    Screens().SetPanelForcedState(Id, true);
    Screens().SetPanelForcedState(UiPanel::Status, false);
    StateScoreBoard(false, false);
    _statisticsLabel->Object().SetActive(false);
    if (_roomManager->IsOnline()) _autotoggleRoutine = StartRoutine(ToggleToRewards());
    PresentOutcome(result->Outcome);
    Setup(_roomManager->GameMode());
}

void ScoresPanel::PresentOutcome(BattleOutcome outcome) {
    const bool isDefeat = outcome == BattleOutcome::Defeat;
    const Color color = isDefeat ? _battleViewSettings->DefeatColor : _battleViewSettings->VictoryColor;
    _resultText->SetText(Translate(EnumToText(outcome)));
    _resultBackground->SetColor(color);
    UiCustomElementMethods::ToColor(_resultOrnaments, color);
    _celebration->SetActive(!isDefeat);
    _finalBackground->SetActive(true);
    _resultScreen->SetActive(true);
    _audioSource->PlayOnce(isDefeat ? _defeatSound : _victorySound);
}

void ScoresPanel::HidePanelsOnBattleFinish() {
    if (std::exchange(_isScreenCleared, true)) return;
    using enum UiPanel;
    for (UiPanel panel : EnumValues<UiPanel>()) {
        const bool isOfBattle = panel > FreeFlightHud && panel < StartInitializer;
        const bool stays = panel == Observer || panel == Dead || panel == Scores || panel == Menu;
        if (isOfBattle && !stays) Screens().SetPanelForcedState(panel, false);
    }
}

void ScoresPanel::ShowResults() {
    HidePanelsOnBattleFinish();
    StateScoreBoard(true, true);
}

Routine ScoresPanel::ToggleToRewards() {
    co_await Seconds(RewardsTime);
    _rewardTabToggle->SetOn(true);
}

void ScoresPanel::OnRewardTabChanged(bool isOn) {
    DisableAutotoggle();
    _tablePanel->SetActive(!isOn);
    _rewardsPanel->Object().SetActive(isOn);
}

void ScoresPanel::CountDown() {
    const float remaining = std::clamp(_battleFinishTimeStamp + LeaveTime - Time::Now(), 0.0f, LeaveTime);
    _leaveTimer->SetText(std::to_string(int(remaining)));
    if (remaining > 0) return;
    _waitTimer = false;
    _roomManager->QuitRoom();
}

}  // namespace Corvane::Falvora::UI
