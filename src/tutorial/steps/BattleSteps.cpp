/*
 * Fills the step table with the battle's steps, so that a script can name a step by its type and
 * have it built and given its values. Steps with parameters come with a callback that reads them
 * by key and passes them to Setup; the others are added by type alone. AddBattleSteps is the
 * entry, and the static helpers only group the entries.
 */
#include "tutorial/steps/BattleSteps.h"

#include "data/tables/TablesManager.h"
#include "tutorial/TutorialFactory.h"
#include "tutorial/TutorialStepTable.h"
#include "tutorial/steps/BattleSetupSteps.h"
#include "tutorial/steps/BattleUiSteps.h"
#include "tutorial/steps/BriefingSteps.h"
#include "tutorial/steps/ControlSteps.h"

namespace Corvane::Falvora::Tutorial {

using Kind = TutorialStepType;
using Keys = TutorialFactory;
using Parameters = const StepParameters&;

/// For a step that turns something on or off.
template <class Step>
static void AddSwitch(TutorialStepTable& table, Kind kind) {
    // Step needs a Setup that takes one bool. All switches share this key, so the step's type
    // decides what true means: for the spawn point it sets the override, for the arrows it shows
    // them.
    table.Add<Step>(kind, [](Step& step, Parameters with) { step.Setup(with.Bool(Keys::TUTORIAL_IS_ACTIVE_KEY)); });
}

static void AddSetupSteps(TutorialStepTable& table) {
    table.Add<LaunchOfflineBattleStep>(Kind::LaunchOfflineBattle, [](auto& step, Parameters with) {
        step.Setup(with.Text(Keys::TUTORIAL_MAP_NAME_KEY));
    });
    table.Add<SetRemainingBattleTimeStep>(Kind::SetRemainingBattleTime, [](auto& step, Parameters with) {
        // In seconds: 300 cuts the day that the battle was launched with to five minutes.
        step.Setup(with.Int(Keys::TUTORIAL_ROUND_TIME));
    });
    AddSwitch<OverrideSpawnPointStep>(table, Kind::OverrideSpawnPoint);
    AddSwitch<SetupTutorialArrowsStep>(table, Kind::SetupTutorialArrows);
    table.Add<OverridePlayerAircraftStep>(Kind::OverridePlayerAircraft);
    // The type and the class differ in name here, so search for both when following a script.
    table.Add<SkipStartBattleStep>(Kind::SkipStartBattlePanel);
    table.Add<BlockAllSpawnsStep>(Kind::BlockAllSpawns);
    table.Add<SpawnBotsAndAirDefenceStep>(Kind::SpawnBotsAndAirDefence);
    table.Add<SetupBotsDifficultiesStep>(Kind::SetupBotsDifficulties);
}

static void AddDisplaySteps(TutorialStepTable& table) {
    // Gets the whole data instead of one value, because it looks up a separate key for each panel.
    table.Add<SetupBattleUiStep>(Kind::SetupBattleUiStep, [](auto& step, Parameters with) { step.Setup(with.Data()); });
    table.Add<SelectWeaponStep>(Kind::SelectWeaponSlot, [](auto& step, Parameters with) {
        step.Setup(with.Text(Keys::TUTORIAL_WEAPON_SLOT_ID));
    });
    AddSwitch<OverrideMenuStep>(table, Kind::OverrideMenuForTutorial);
    AddSwitch<SetMessagesActiveStep>(table, Kind::SetMessagesActive);
    AddSwitch<SetFiringAvailableStep>(table, Kind::SetFiringAvailable);
    // No switch: this step can only bring the flares, not take them away.
    table.Add<EnableMissileTrapsStep>(Kind::EnableMissileTraps);
}

void AddBattleSteps(TutorialStepTable& table) {
    AddSetupSteps(table);
    AddDisplaySteps(table);
    table.Add<SetupDefaultControlSettingsStep>(Kind::SetupDefaultControlSettings);
    table.Add<SelectControlTypeStep>(Kind::ShowSelectControlType);
    table.Add<SelectControlMethodStep>(Kind::ShowSelectControlMethod);
    table.Add<WaitTimeAndLockControlsStep>(Kind::WaitTimeAndLockControls, [](auto& step, Parameters with) {
        // This one is a fraction of time, read as a float, unlike the round time above.
        step.Setup(with.Float(Keys::TUTORIAL_WAIT_TIME_KEY));
    });
    table.Add<ShowAmmoRefillStep>(Kind::ShowAmmoRefill);
    table.Add<ShowEnemyMothershipStep>(Kind::ShowEnemyMothership);
    table.Add<ShowVictoryPointsStep>(Kind::ShowVictoryPoints);
    table.Add<ShowMissionObjectiveStep>(Kind::ShowMissionObjective);
}

}  // namespace Corvane::Falvora::Tutorial
