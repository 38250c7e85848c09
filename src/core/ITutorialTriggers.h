#pragma once

#include <string>

#include "core/Namespaces.h"

namespace Corvane::Falvora::Tutorial {

/// Moments that may begin or end a lesson. The tutorial's script knows them by these names.
enum class TutorialTriggerType {
    StartGameOverride = 0,
    BattleStarted = 1,
    PlayerSpawn = 2,
    BattleContextReady = 3,
    NearAmmoRefill = 4,
    TriggeredAmmoRefill = 5,
    LeaveBattle = 6,
    BuyKitPopupOpened = 7,
    PanelOpened = 8,
    KitPurchased = 9,
    AircraftSelectedInShop = 10,
    WeaponSelectedInShop = 11,
    BattleLaunchedFromMenu = 12,
    PanelClosed = 13,
    HasCompletedQuest = 14,
    QuestClaimStarted = 15,
    QuestsUpdated = 16,
    QuestChestClaimed = 17,
    HasUnopenedChest = 18,
    ChestOpenStart = 19,
    ChestOpenFinish = 20,
    AircraftUpgradeComplete = 21,
    WeaponUpgradeComplete = 22,
    NameEditFinished = 23,
    StartMenuOverride = 24,
    BuyButtonPurchaseComplete = 25
};

/// Hears of such moments. Services ask for it by pointer: without it there is no tutorial.
class ITutorialTriggers {
public:
    virtual ~ITutorialTriggers() = default;
    /// True if a lesson has begun with it.
    virtual bool HandleTutorialTrigger(TutorialTriggerType triggerType, const std::string& triggerParameter) = 0;
};

}  // namespace Corvane::Falvora::Tutorial
