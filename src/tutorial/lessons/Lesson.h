#pragma once

#include "core/ICoroutineRunner.h"
#include "engine/base/NameId.h"
#include "tutorial/ITutorialStep.h"
#include "tutorial/battle/CameraShow.h"
#include "tutorial/lessons/UndoList.h"
#include "ui/battle/BattleUiStateManager.h"
#include "units/aircraft/IInputController.h"

namespace Corvane {

inline namespace Aldrix {
class PhysicalAircraft;
}

namespace Falvora {

inline namespace UI {
class PushButton;
class WeaponSelectorButton;
}  // namespace UI

inline namespace Tutorial {

class UITutorial;

/// Base of the steps that teach the player in flight. A lesson begins when he is in the air, takes the stick from him,
/// and is over when it has been taught or he is dead. However it ends, it gives back what it has taken.
class Lesson : public Tracked, public ITutorialStep {
public:
    Promise ExecuteStep() final;
    void Dispose() final;

protected:
    static constexpr float FORCED_INPUT = 0.75f;         // with which the lesson flies what he has begun
    static constexpr float REQUIRED_INPUT_TIME = 0.45f;  // and for how many seconds
    static constexpr float SHARP_TURNS = 0.15f;          // the flight model's angle force modifier meanwhile
    static constexpr int ENEMY_OWNER_ID = -200;
    static constexpr const char* SUCCESS_MESSAGE = "Battle_Tutorial/Successly";

    /// Throws outside of a battle.
    Lesson(ICoroutineRunner& coroutineRunner, UiStateManager& stateManager, BattleUnitsHolder& unitsHolder);

    /// Goes on only while the player lives.
    virtual Routine Teach() = 0;

    /// Beside the lesson, and no longer than it.
    RoutineHandle Start(Routine routine);
    /// Cuts the routine short once the condition fails.
    Routine RunWhile(Routine routine, std::function<bool()> condition);

    // None of these waits ends while the game is paused, so what follows them may set the time scale.
    static RoutineWait Await(std::function<bool()> condition);
    /// Gives up after so many seconds of the game.
    static RoutineWait Await(std::function<bool()> condition, float patience);
    static RoutineWait AwaitFrame();
    /// The battle stands still and the highlight blinks until the button, or the key for the same, is pressed.
    Routine AwaitPress(Ref<PushButton> button, Ref<SceneObject> highlight, NameId key);

    // The player.
    Unit& Player() const { return *_player; }
    IInputController& Controls() const { return *_player->Parts().InputController; }
    int EnemyTeam() const { return _player->TeamId() == 0 ? 1 : 0; }
    static bool IsAlive(const Ref<Unit>& unit);
    static PhysicalAircraft& FlightModelOf(const Unit& aircraft);
    static RigidBody& BodyOf(const Unit& aircraft);
    /// Moves the stick for him, and holds it there.
    void Steer(float roll, float pitch);
    /// For the time of the lesson.
    void SetAutoshooting(bool isOn);
    /// What he launches during this exercise flies twice as fast as usual, and at the target if there is one.
    void WatchLaunches(Unit* target);
    /// Until so many have been launched, however short his press was, or it is plain that they won't be.
    Routine HoldTrigger(std::size_t count);
    bool AreProjectilesGone() const;

    // The screen.
    BattleUiStateManager& Hud() const { return *_battleUiStateManager; }
    void Say(const std::string& term);
    UITutorial& ShowOverlay(bool animated);
    /// Until the sequence ends.
    void ForcePanel(UiPanel panel, bool isShown);
    /// Below the panel, or none.
    SceneObject* Find(UiPanel panel, std::string_view name) const;
    PushButton* FindButton(UiPanel panel, std::string_view name) const;
    static void Lock(PushButton* button, UndoList& until);
    static void Hide(SceneObject* object, UndoList& until);
    /// Brings up the weapons' buttons, with the selector closed and out of use.
    WeaponSelectorButton& ShowWeapons();
    Routine AwaitFireButton();

    UndoList _afterExercise, _afterLesson, _afterSequence;
    std::vector<Ref<Projectile>> _launched;

private:
    Routine Run();
    void TakeControls();
    void End();
    void OnPressed() { _wasPressed = true; }
    Routine SpeedUp(Ref<Projectile> projectile, Ref<Unit> target);

    ICoroutineRunner& _coroutineRunner;
    Ref<BattleUiStateManager> _battleUiStateManager;
    Ref<BattleUnitsHolder> _unitsHolder;
    Ref<Unit> _player;
    Promise _result;
    RoutineHandle _run;
    bool _wasPressed = false;
};

}  // namespace Tutorial
}  // namespace Falvora
}  // namespace Corvane
