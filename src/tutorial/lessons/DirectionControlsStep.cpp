#include "tutorial/lessons/DirectionControlsStep.h"

#include "engine/physics/RigidBody.h"
#include "flight/PhysicalAircraft.h"
#include "presentation/camera/PlayerCamera.h"
#include "tutorial/battle/UITutorial.h"

namespace Corvane::Falvora::Tutorial {

Routine DirectionControlsStep::Teach() {
    static constexpr DirectionStep Directions[] = {
        {-1, 0, "Battle_Tutorial/SwipeLeft", "Battle_Tutorial/GyroLeft", "TurnLeft",
         &UITutorial::ShowTurnLeftAnimation},
        {1, 0, "Battle_Tutorial/SwipeRight", "Battle_Tutorial/GyroRight", "TurnRight",
         &UITutorial::ShowTurnRightAnimation},
        {0, 1, "Battle_Tutorial/SwipeUp", "Battle_Tutorial/GyroUp", "FlyUp", &UITutorial::ShowFlyUpAnimation},
        {0, -1, "Battle_Tutorial/SwipeDown", "Battle_Tutorial/GyroDown", "FlyDown", &UITutorial::ShowFlyDownAnimation}};
    constexpr float AimDistance = 50000;

    SetAutoshooting(true);
    _useStick = !UITutorial::IsGyroActive();
    _overlay = &ShowOverlay(true);

    const Vector3 velocity = BodyOf(Player()).Velocity(), forward = Player().Object().Forward();
    const Vector3 aimPoint = Player().Object().Position() + forward * AimDistance;
    FlightModelOf(Player()).SetAngleForceModifier(SHARP_TURNS);
    FlightModelOf(Player()).AircraftInput().SuperCasual = true;
    FlightModelOf(Player()).AircraftInput().SetArcadeDirection(forward);
    co_await Seconds(0.5f);

    Start(HoldCourse(aimPoint));
    for (const DirectionStep& direction : Directions) {
        co_await TeachDirection(direction);
        _analyticsService.TutorialPass(direction.analyticsStep);
    }
    co_await Seconds(1);
    BodyOf(Player()).SetVelocity(velocity);
}

Routine DirectionControlsStep::TeachDirection(DirectionStep direction) {
    co_await AwaitFrame();
    Say(_useStick ? direction.stickMessage : direction.gyroMessage);
    Controls().SetRestrictionsOnRoll(std::max(direction.roll, 0.0f), std::min(direction.roll, 0.0f));
    Controls().SetRestrictionsOnPitch(std::max(direction.pitch, 0.0f), std::min(direction.pitch, 0.0f));
    (*_overlay.*direction.showHint)();
    Time::SetScale(FrozenTimeScale);
    co_await Await([this, direction] { return IsPushed(direction); });

    Say("Battle_Tutorial/Good");  // at once, so that the pause before the next order reads as praise
    Steer(direction.roll * FORCED_INPUT, direction.pitch * FORCED_INPUT);
    Time::SetScale(1);
    co_await Seconds(REQUIRED_INPUT_TIME);
    Steer(0, 0);
    _overlay->HideAnimations();
    co_await Seconds(2);
}

bool DirectionControlsStep::IsPushed(const DirectionStep& direction) const {
    const float roll = Controls().Roll(), pitch = Controls().Pitch();
    const float along = roll * direction.roll + pitch * direction.pitch, across = direction.roll != 0 ? pitch : roll;
    return along > GetRequiredInputPower() && std::fabs(across) < OPPOSITE_INPUT_LIMIT;
}

Routine DirectionControlsStep::HoldCourse(Vector3 aimPoint) {
    for (;;) {
        PlayerCamera::Instance->SetAutoaimOverride(Normalize(aimPoint - Player().Object().Position()));
        co_await NextFrame();
    }
}

}  // namespace Corvane::Falvora::Tutorial
