#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Tutorial {

/// What a step of the tutorial does. The script knows them by these names.
enum class TutorialStepType {
    Empty = 0,
    LaunchOfflineBattle = 1,
    ShowTutorialMessage = 2,
    HideTutorialMessage = 3,
    SetTimeScale = 4,
    WaitTime = 5,
    ShowSelectControlType = 6,
    ShowSelectControlMethod = 7,
    WaitTrigger = 8,
    DirectionControlsStep = 9,
    MissileIncomingStep = 10,
    SetupBattleUiStep = 11,
    OverridePlayerAircraft = 12,
    FireMissileStep = 13,
    ChaseTargetStep = 14,
    OverrideSpawnPoint = 15,
    SkipStartBattlePanel = 16,
    ShowVictoryPoints = 17,
    SetupTutorialArrows = 18,
    BlockAllSpawns = 19,
    SpawnBotsAndAirDefence = 20,
    ShowAmmoRefill = 21,
    WaitTimeAndLockControls = 22,
    OverrideMenuForTutorial = 23,
    ShowButtonWithMessage = 24,
    HideTutorialMarker = 25,
    SkipBuyAircraftDialog = 26,
    SkipBuyWeaponDialog = 27,
    ShowPanel = 29,
    ShowPlaneInHangar = 30,
    SkipNextUpgradeConfirmation = 31,
    ReplaceOffer = 32,
    GenerateRandomName = 33,
    ApplyRewardsFilterStep = 34,
    SendSequenceCompleted = 35,
    SetRemainingBattleTime = 36,
    EnableMissileTraps = 37,
    ShowEnemyMothership = 38,
    SetMessagesActive = 39,
    SelectWeaponSlot = 40,
    SetupBotsDifficulties = 41,
    ShowTutorialRewards = 42,
    ShowMissionObjective = 43,
    SetFiringAvailable = 44,
    SetupDefaultControlSettings = 45,
    LockAircraftShopScroll = 46,
    LockWeaponShopScroll = 47,
    SendAnalyticsLoadingStep = 48,
    ShowRateUsStep = 49
};

}  // namespace Corvane::Falvora::Tutorial
