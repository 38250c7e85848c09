#include "tutorial/lessons/Lesson.h"

#include <algorithm>

#include "battle/projectiles/RocketBehaviour.h"
#include "battle/weapons/MissilesController.h"
#include "core/scene/SceneUtility.h"
#include "core/settings/ControlSettings.h"
#include "engine/input/Input.h"
#include "engine/ui/CanvasGroup.h"
#include "flight/PhysicalAircraft.h"
#include "presentation/camera/PlayerCamera.h"
#include "tutorial/TutorialUtils.h"
#include "tutorial/battle/UITutorial.h"
#include "tutorial/steps/BattleUiSteps.h"
#include "ui/battle/controls/PushButton.h"
#include "ui/battle/controls/WeaponSelectorButton.h"
#include "units/aircraft/PhysicsController.h"

namespace Corvane::Falvora::Tutorial {

Lesson::Lesson(ICoroutineRunner& coroutineRunner, UiStateManager& stateManager, BattleUnitsHolder& unitsHolder)
    : _coroutineRunner(coroutineRunner),
      _battleUiStateManager(&BattleScreens(stateManager)),
      _unitsHolder(&unitsHolder) {}

// ---- beginning and end ----

Promise Lesson::ExecuteStep() {
    _run = _coroutineRunner.StartLocalCoroutine(Run());
    return _result;
}

Routine Lesson::Run() {
    co_await Await([this] {
        _player = _unitsHolder->Player();
        return IsAlive(_player) && _player->Parts().InputController && Hud().CurrentState() == UiPanel::FreeFlightHud &&
               !Hud().IsSwitching();
    });
    TakeControls();
    co_await RunWhile(Teach(), [this] { return IsAlive(_player); });
    if (!Utility::TimescaleNotZero()) co_await AwaitFrame();
    End();
    _result.Resolve();
}

/// Who can't steer shall not be killed either.
void Lesson::TakeControls() {
    Controls().BlockMovement();
    Player().IsImmortal = true;
    _afterLesson.Add(&Player(), [this](Unit& player) {
        player.IsImmortal = false;
        if (!IsAlive(&player) || !player.Parts().InputController) return;
        Steer(0, 0);
        Controls().SetDefaultRestrictions();
        FlightModelOf(player).SetAngleForceModifier(1);
    });
    _afterLesson.Add(PlayerCamera::Instance.Get(), [](PlayerCamera& camera) { camera.RemoveAutoaimOverride(); });
    _afterLesson.Add([] {
        TutorialUtils::HideTutorialMessage();
        Time::SetScale(1);
    });
}

void Lesson::End() {
    _afterExercise.Run();
    _afterLesson.Run();
}

void Lesson::Dispose() {
    _run.Stop();
    End();
    _afterSequence.Run();
}

// ---- routines and waits ----

RoutineHandle Lesson::Start(Routine routine) {
    const RoutineHandle handle = _coroutineRunner.StartLocalCoroutine(std::move(routine));
    _afterLesson.Add([handle] { handle.Stop(); });
    return handle;
}

/// Routines resume in the order of their starts, so the condition is tested before each of the routine's turns.
Routine Lesson::RunWhile(Routine routine, std::function<bool()> condition) {
    const RoutineHandle handle = Start(std::move(routine));
    while (handle.IsRunning() && condition()) co_await NextFrame();
    handle.Stop();
}

RoutineWait Lesson::Await(std::function<bool()> condition) {
    return Until([condition = std::move(condition)] { return Utility::TimescaleNotZero() && condition(); });
}

RoutineWait Lesson::Await(std::function<bool()> condition, float patience) {
    return Await(
        [condition = std::move(condition), end = Time::Now() + patience] { return condition() || Time::Now() >= end; });
}

RoutineWait Lesson::AwaitFrame() {
    return Until(Utility::TimescaleNotZero);
}

Routine Lesson::AwaitPress(Ref<PushButton> button, Ref<SceneObject> highlight, NameId key) {
    constexpr float WithoutButton = 3;  // seconds; the other kinds of throttle have none
    Time::SetScale(FrozenTimeScale);
    if (!button || !highlight) {
        co_await UnpausedSeconds(WithoutButton);
        Time::SetScale(1);
        co_return;
    }
    _wasPressed = false;
    button->IsLocked = false;
    button->OnPointedDown.Subscribe(this, &Lesson::OnPressed);
    highlight->SetActive(true);
    _afterExercise.Add(highlight.Get(), [](SceneObject& shown) { shown.SetActive(false); });
    co_await Await([this, button, key] {
        const Input& input = Input::Current();
        return _wasPressed || button->Pressed() || input.IsHeld(key) || input.WentDown(key);
    });
    button->OnPointedDown.Unsubscribe(this, &Lesson::OnPressed);
    highlight->SetActive(false);
    Time::SetScale(1);
    if (button->Pressed()) co_return;

    // A key does just what a finger would: the afterburner, for one, stays lit.
    button->OnPointerDown({});
    _afterExercise.Add(button.Get(), [](PushButton& pressed) { pressed.ForceUnpressed(); });
    co_await AwaitFrame();
    button->ForceUnpressed();
}

// ---- the player ----

bool Lesson::IsAlive(const Ref<Unit>& unit) {
    return unit && !unit.IsDestroyed() && !unit->Data()->Status().IsDead;
}

PhysicalAircraft& Lesson::FlightModelOf(const Unit& aircraft) {
    return *aircraft.Parts().PhysicsController->Aircraft();
}

RigidBody& Lesson::BodyOf(const Unit& aircraft) {
    return *FlightModelOf(aircraft).Rigidbody();
}

void Lesson::Steer(float roll, float pitch) {
    Controls().SetDefaultRestrictions();
    Controls().SetRoll(*this, roll);
    Controls().SetPitch(*this, pitch);
    Controls().BlockMovement();
}

/// A sequence that is broken gives the player's own settings back before it ends the lesson.
void Lesson::SetAutoshooting(bool isOn) {
    constexpr auto Setting = ControlSettingType::Autoshooting;
    const std::optional<float> before = ControlSettings::Override(Setting, isOn ? 1.0f : 0.0f);
    _afterLesson.Add([before] {
        const bool isOwnBack = !ControlSettings::Override(Setting, before);
        if (isOwnBack) ControlSettings::Override(Setting, std::nullopt);
    });
}

void Lesson::WatchLaunches(Unit* target) {
    const Callback<Projectile&> onLaunch{this, [this, target = Ref(target)](Projectile& projectile) {
                                             _launched.push_back(&projectile);
                                             Start(SpeedUp(&projectile, target));
                                         }};
    for (const auto& [weapon, controller] : Player().Data()->Status().WeaponControllers) {
        auto* launcher = dynamic_cast<MissilesController*>(controller.Get());
        if (!launcher) continue;
        launcher->OnShootMissileEvent.Subscribe(onLaunch);
        _afterExercise.Add(launcher,
                           [onLaunch](MissilesController& used) { used.OnShootMissileEvent.Unsubscribe(onLaunch); });
    }
}

Routine Lesson::HoldTrigger(std::size_t count) {
    constexpr float Patience = 4;  // seconds; he may have used them up
    Controls().SetFireMissiles(*this, true);
    _afterExercise.Add(&Player(), [this](Unit& player) {
        if (player.Parts().InputController) Controls().SetFireMissiles(*this, false);
    });
    co_await Await([this, count] { return _launched.size() >= count; }, Patience);
    Controls().SetFireMissiles(*this, false);
}

Routine Lesson::SpeedUp(Ref<Projectile> projectile, Ref<Unit> target) {
    constexpr float Delay = 0.1f, SpeedMultiplier = 2;
    co_await Seconds(Delay);
    while (projectile && !projectile->Initialized()) co_await NextFrame();
    if (!projectile) co_return;
    if (IsAlive(target)) projectile->SetTarget(target->Parts().Target.Get());
    if (RocketBehaviour* flight = projectile->RocketBehaviour()) flight->SetSpeedMultiplier(SpeedMultiplier);
}

bool Lesson::AreProjectilesGone() const {
    return std::ranges::none_of(_launched, [](const Ref<Projectile>& projectile) { return bool(projectile); });
}

// ---- the screen ----

void Lesson::Say(const std::string& term) {
    TutorialUtils::ShowTutorialMessage(Hud(), term, {});
}

UITutorial& Lesson::ShowOverlay(bool animated) {
    if (!Hud().IsPanelOpenedNow(UiPanel::TutorialUi)) Hud().ShowAdditionalPanel(UiPanel::TutorialUi, animated);
    _afterLesson.Add(&Hud(), [](BattleUiStateManager& hud) {
        if (hud.IsPanelOpenedNow(UiPanel::TutorialUi)) hud.HideAdditionalPanel(UiPanel::TutorialUi, false);
    });
    return *Hud().GetPanel<UITutorial>(UiPanel::TutorialUi);
}

void Lesson::ForcePanel(UiPanel panel, bool isShown) {
    Hud().SetPanelForcedState(panel, isShown);
    _afterSequence.Add(&Hud(), [panel](BattleUiStateManager& hud) {
        hud.ResetForcedStates();
        if (hud.CurrentState() == UiPanel::FreeFlightHud && !hud.IsPanelOpenedNow(panel))
            hud.ShowAdditionalPanel(panel, false);
    });
}

SceneObject* Lesson::Find(UiPanel panel, std::string_view name) const {
    return Hud().GetPanel(panel).Object().FindBelow(name);
}

PushButton* Lesson::FindButton(UiPanel panel, std::string_view name) const {
    SceneObject* object = Find(panel, name);
    return object ? object->Get<PushButton>() : nullptr;
}

void Lesson::Lock(PushButton* button, UndoList& until) {
    if (!button) return;
    button->ForceUnpressed();
    button->IsLocked = true;
    until.Add(button, [](PushButton& locked) { locked.IsLocked = false; });
}

void Lesson::Hide(SceneObject* object, UndoList& until) {
    if (!object || !object->IsActiveSelf()) return;
    object->SetActive(false);
    until.Add(object, [](SceneObject& hidden) { hidden.SetActive(true); });
}

WeaponSelectorButton& Lesson::ShowWeapons() {
    ForcePanel(UiPanel::Status, true);
    const SceneObject& panel = Hud().GetPanel(UiPanel::Status).Object();
    panel.Get<CanvasGroup>()->SetAlpha(1);
    auto& selector = *panel.Get<WeaponSelectorButton>();
    selector.ChangeSelectionState(false);
    selector.CurrentWeaponButton().SetInteractable(false);
    _afterLesson.Add(&selector.CurrentWeaponButton(), [](Button& button) { button.SetInteractable(true); });
    return selector;
}

Routine Lesson::AwaitFireButton() {
    const Ref<PushButton> button = FindButton(UiPanel::Status, "FireButton");
    co_await AwaitPress(button, button->Object().FindBelow("Highlight"), BattleAxisController::BUTTON_FIRE_MISSILES);
}

}  // namespace Corvane::Falvora::Tutorial
