#include "tutorial/steps/BriefingSteps.h"

#include "engine/scene/Time.h"
#include "presentation/camera/PlayerCamera.h"
#include "tutorial/TutorialUtils.h"
#include "tutorial/battle/CameraShow.h"
#include "tutorial/battle/UITutorial.h"
#include "tutorial/map/TutorialHelper.h"
#include "tutorial/steps/BattleUiSteps.h"

namespace Corvane::Falvora::Tutorial {

static constexpr float ReadingSeconds = 5;

BriefingStep::BriefingStep(ICoroutineRunner& coroutineRunner, UiStateManager& uiStateManager)
    : _battleUiStateManager(&BattleScreens(uiStateManager)), _coroutineRunner(coroutineRunner) {}

Promise BriefingStep::ExecuteStep() {
    Promise done;
    _routine = _coroutineRunner.StartLocalCoroutine(Run(done));
    return done;
}

Routine BriefingStep::Run(Promise done) {
    co_await Until([] { return Time::Scale() > 0; });  // a pause isn't ours to end
    co_await Brief();
    _routine = {};
    done.Resolve();
}

void BriefingStep::Dispose() {
    if (_routine == RoutineHandle()) return;
    std::exchange(_routine, {}).Stop();
    CameraShow::End(_player.Get());
    TutorialUtils::HideTutorialMessage();
    if (_battleUiStateManager && _battleUiStateManager->IsPanelOpenedNow(UiPanel::TutorialUi))
        _battleUiStateManager->HideAdditionalPanel(UiPanel::TutorialUi, false);
}

void BriefingStep::Say(const std::string& term) {
    TutorialUtils::ShowTutorialMessage(*_battleUiStateManager, term, {});
}

// ---- places ----

ShowAmmoRefillStep::ShowAmmoRefillStep(ICoroutineRunner& coroutineRunner, UiStateManager& uiStateManager,
                                       BattleUnitsHolder& battleUnitsHolder)
    : BriefingStep(coroutineRunner, uiStateManager) {
    _player = battleUnitsHolder.Player();
}

Routine ShowAmmoRefillStep::Brief() {
    constexpr float Behind = 400, Above = 250;  // m
    const SceneObject* point = TutorialHelper::AmmoRefillPoint();
    if (!_player || !point) co_return;
    Say("Battle_Tutorial/RefillAmmoAndHealth");
    const Vector3 from = point->Position() - PlayerCamera::Instance->Object().Forward() * Behind + point->Up() * Above;
    co_await CameraShow::Play({.from = from, .at = point->Position(), .seconds = ReadingSeconds}, _player);
    TutorialUtils::HideTutorialMessage();
}

ShowEnemyMothershipStep::ShowEnemyMothershipStep(ICoroutineRunner& coroutineRunner,
                                                 BattleUnitsHolder& battleUnitsHolder, UiStateManager& uiStateManager)
    : BriefingStep(coroutineRunner, uiStateManager), _battleUnitsHolder(battleUnitsHolder) {}

Promise ShowEnemyMothershipStep::ExecuteStep() {
    _player = _battleUnitsHolder.Player();
    if (!_player) return Promise::Rejected({"ArgumentError", "There is no _player", ""});
    return BriefingStep::ExecuteStep();
}

Unit* ShowEnemyMothershipStep::GetMothershipUnit() const {
    for (auto& unit : _battleUnitsHolder.GetUnits())
        if (unit->MothershipData() && unit->TeamId() != _player->TeamId()) return unit.Get();
    return nullptr;
}

Routine ShowEnemyMothershipStep::Brief() {
    constexpr float Before = 700, Above = 350;  // m
    constexpr float SecondsAfter = 1.5f;
    const Unit* mothership = _player ? GetMothershipUnit() : nullptr;
    if (!mothership) co_return;
    Say("Battle_Tutorial/ThisIsMothership");
    const Vector3 at = mothership->Object().Position();
    const Vector3 way = Normalize(at - PlayerCamera::Instance->HingeTransform().Position());
    co_await CameraShow::Play({.from = at - way * Before + Axis::Up * Above, .at = at, .moveSeconds = 2, .seconds = 7},
                              _player);
    co_await UnpausedSeconds(SecondsAfter);
}

// ---- rules ----

Routine ShowVictoryPointsStep::Brief() {
    constexpr float CrawlingTimeScale = 0.01f;
    _battleUiStateManager->SetPanelForcedState(UiPanel::RoundInfo, true);
    _battleUiStateManager->ShowAdditionalPanel(UiPanel::TutorialUi, true);
    const Ref<UITutorial> overlay = _battleUiStateManager->GetPanel<UITutorial>(UiPanel::TutorialUi);
    overlay->SetRoundInfoHighlightActive(true);
    _scoresPanel = _battleUiStateManager->GetPanel<ScoresPanel>(UiPanel::Scores);
    _scoresPanel->SetScoresClickAvailable(false);
    Say("Battle_Tutorial/AccrualPoint");
    Time::SetScale(CrawlingTimeScale);
    co_await UnpausedSeconds(ReadingSeconds);

    Time::SetScale(1);
    overlay->SetRoundInfoHighlightActive(false);
    _battleUiStateManager->HideAdditionalPanel(UiPanel::TutorialUi, true);
}

void ShowVictoryPointsStep::Dispose() {
    BriefingStep::Dispose();
    if (auto scores = std::exchange(_scoresPanel, nullptr)) scores->SetScoresClickAvailable(true);
}

Routine ShowMissionObjectiveStep::Brief() {
    _battleUiStateManager->ShowAdditionalPanel(UiPanel::TutorialUi, false);
    const Ref<UITutorial> overlay = _battleUiStateManager->GetPanel<UITutorial>(UiPanel::TutorialUi);
    Time::SetScale(FrozenTimeScale);
    Say("Battle_Tutorial/EndBattleTutor");
    overlay->ShowTaskInfo(_roomManager.GameMode(), _roomManager.GetCountToWin());
    _battleUiStateManager->GetPanel<ScoresPanel>(UiPanel::Scores)->SetScoresClickAvailable(true);
    co_await UnpausedSeconds(ReadingSeconds);

    Time::SetScale(1);
    overlay->HideTaskInfo();
    TutorialUtils::HideTutorialMessage();
    _battleUiStateManager->HideAdditionalPanel(UiPanel::TutorialUi, false);
}

}  // namespace Corvane::Falvora::Tutorial
