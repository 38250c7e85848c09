#include "tutorial/lessons/FireMissileStep.h"

#include <algorithm>

#include "battle/projectiles/RocketBehaviour.h"
#include "data/tables/TablesManager.h"
#include "flight/PhysicalAircraft.h"
#include "presentation/camera/PlayerCamera.h"
#include "tutorial/battle/UITutorial.h"
#include "tutorial/map/TutorialHelper.h"
#include "ui/battle/awareness/TargetsPanel.h"
#include "ui/battle/awareness/UiTarget.h"
#include "ui/battle/controls/PushButton.h"
#include "ui/battle/controls/WeaponSelectorButton.h"

namespace Corvane::Falvora::Tutorial {

static constexpr float HitPatience = 10;  // seconds for what should happen by itself

Routine FireMissileStep::Teach() {
    Lock(FindButton(UiPanel::Throlette, "ArrowUp"), _afterLesson);
    ForcePanel(UiPanel::Targets, false);
    SpawnAirDefences();
    co_await AwaitFrame();
    co_await ShowAirDefences();
    co_await UnpausedSeconds(1.5f);

    const Ref<UITutorial> overlay = &ShowOverlay(false);
    overlay->SetHighlightActive(true, _airDefenceShowPoint);
    co_await TeachDive(overlay);
    co_await Aim();
    co_await TeachWeaponChange();
    co_await Seconds(1);
    co_await TeachRockets();
    overlay->SetHighlightActive(false, ZeroVector);
    PullOut();
    Say(SUCCESS_MESSAGE);
    co_await Seconds(2);
}

// ---- the air defences ----

void FireMissileStep::SpawnAirDefences() {
    constexpr int Key = 271, Id = 255, Level = 1;
    constexpr float Scale = 2;
    const auto& points = TutorialHelper::AirDefenceSpawnPoints();
    for (const auto& point : points) {
        Unit& unit = _entitiesCreator.CreateAirDefence(ENEMY_OWNER_ID,
                                                       _tablesManager.AirDefenceTable().GetDefaultAirDefence(Key, Id),
                                                       Level, point->Position(), NoRotation);
        unit.Data()->Status().TeamId = EnemyTeam();
        unit.Object().SetLocalScale(Vector3(Scale));
        _airDefences.push_back(&unit);
        _airDefenceShowPoint += point->Position() / float(points.size());
        _afterLesson.Add(&unit, [](Unit& left) {
            if (IsAlive(&left)) left.Object().Destroy();
        });
    }
}

Routine FireMissileStep::ShowAirDefences() {
    constexpr float ShowTime = 3, Behind = 135, Above = 35;
    const Vector3 approach = Normalize(ProjectOnPlane(_airDefenceShowPoint - Player().Object().Position(), Axis::Up));
    Say("Battle_Tutorial/FlyDown");
    _afterLesson.Add([player = Ref(&Player())] { CameraShow::End(IsAlive(player) ? player.Get() : nullptr); });
    co_await CameraShow::Play({.from = _airDefenceShowPoint - approach * Behind + Axis::Up * Above,
                               .at = _airDefenceShowPoint,
                               .seconds = ShowTime},
                              &Player());
}

void FireMissileStep::PrepareAirDefences() {
    for (const Ref<Unit>& unit : _airDefences) {
        if (!IsAlive(unit)) continue;
        if (UiTarget* frame = Hud().GetPanel<TargetsPanel>(UiPanel::Targets)->GetTarget(*unit))
            frame->SetElementStates(UiTarget::HealthDisabled);
        unit->Suicide(0.75f);
    }
}

void FireMissileStep::DestroyAirDefences() {
    for (const Ref<Projectile>& rocket : _launched)
        if (rocket && rocket->RocketBehaviour()) rocket->RocketBehaviour()->Detonate(nullptr);
    for (const Ref<Unit>& unit : _airDefences)
        if (IsAlive(unit)) unit->Suicide(1.1f);
}

// ---- the dive ----

Routine FireMissileStep::TeachDive(Ref<UITutorial> overlay) {
    constexpr float RequiredPitch = -0.3f;
    FlightModelOf(Player()).SetAngleForceModifier(SHARP_TURNS);
    Controls().SetRestrictionsOnPitch(0, -1);
    overlay->ShowFlyDownAnimation();
    Time::SetScale(FrozenTimeScale);
    co_await Await([this] { return Controls().Pitch() < RequiredPitch; });

    Steer(0, -FORCED_INPUT);
    Time::SetScale(1);
    co_await Seconds(REQUIRED_INPUT_TIME);
    Steer(0, 0);
    overlay->HideAnimations();
}

Routine FireMissileStep::Aim() {
    constexpr float AimBelow = 40, Tolerance = 2.5f, RollPerDegree = 3.0f / 180;
    for (const float end = Time::Now() + HitPatience; Time::Now() < end;) {
        const Vector3 forward = Player().Object().Forward();
        const Vector3 wanted = Normalize(_airDefenceShowPoint - Axis::Up * AimBelow - Player().Object().Position());
        const float angle = AngleDegrees(forward, wanted);
        if (angle < Tolerance) break;
        Steer(std::copysign(angle, Cross(forward, wanted).y) * RollPerDegree, wanted.y - forward.y);
        co_await NextFrame();
    }
    Steer(0, 0);
    FlightModelOf(Player()).SetAngleForceModifier(1);
    co_await Seconds(1);
    co_await AwaitFrame();
}

/// So that he isn't handed an aircraft on its way into the ground.
void FireMissileStep::PullOut() {
    FlightModelOf(Player()).SetAngleForceModifier(SHARP_TURNS);
    PlayerCamera::Instance->SetAutoaimOverride(Normalize(ProjectOnPlane(Player().Object().Forward(), Axis::Up)));
}

// ---- the rockets ----

/// The slot's key does in one go what takes a finger two taps.
Routine FireMissileStep::TeachWeaponChange() {
    const Ref<WeaponSelectorButton> selector = &ShowWeapons();
    const Callback<const std::string&> onSelected{this, [this](const std::string& slotId) { _selectedSlot = slotId; }};
    const auto isChanged = [this, selector] { return _selectedSlot == selector->SelectorSlots().front()->SlotId(); };
    selector->OnWeaponSlotSelected.Subscribe(onSelected);
    _afterExercise.Add(selector.Get(), [onSelected](WeaponSelectorButton& used) {
        used.OnWeaponSlotSelected.Unsubscribe(onSelected);
        used.SetBlinkerActive(false);
        OfferFirstSlotOnly(used, false);
        used.ChangeSelectionState(false);
    });
    co_await AwaitFrame();  // if it is shown for the first time, it has yet to start

    Say("Battle_Tutorial/OpenChangeWeaponMenu");
    selector->CurrentWeaponButton().SetInteractable(true);
    selector->SetBlinkerActive(true);
    Time::SetScale(FrozenTimeScale);
    co_await Await([=] { return selector->IsSelectorActive() || isChanged(); });

    if (!isChanged()) {
        Say("Battle_Tutorial/SelectLAU3");
        selector->SetBlinkerActive(false);
        OfferFirstSlotOnly(*selector, true);
        co_await Await(isChanged);
    }
    _afterExercise.Run();
    Time::SetScale(1);
    if (Hud().IsPanelOpenedNow(UiPanel::ViewControl))
        Hide(&Hud().GetPanel(UiPanel::ViewControl).Object(), _afterLesson);
    selector->CurrentWeaponButton().SetInteractable(false);
}

void FireMissileStep::OfferFirstSlotOnly(WeaponSelectorButton& selector, bool isOn) {
    for (const auto& slot : selector.SelectorSlots()) {
        const bool isFirst = slot == selector.SelectorSlots().front();
        slot->SetButtonInteractable(isFirst || !isOn);
        slot->SetTutorialBlinkerActive(isFirst && isOn);
    }
    selector.SetStateChangesLocked(isOn);
}

Routine FireMissileStep::TeachRockets() {
    constexpr std::size_t Burst = 3;
    ForcePanel(UiPanel::Targets, true);
    co_await AwaitFrame();
    PrepareAirDefences();
    Say("Battle_Tutorial/LaunchUnguidedMissile");
    WatchLaunches(nullptr);
    co_await AwaitFireButton();

    Lock(FindButton(UiPanel::Status, "FireButton"), _afterLesson);
    co_await HoldTrigger(Burst);
    co_await Await([this] { return AreProjectilesGone() || std::ranges::none_of(_airDefences, IsAlive); }, HitPatience);
    DestroyAirDefences();
}

}  // namespace Corvane::Falvora::Tutorial
