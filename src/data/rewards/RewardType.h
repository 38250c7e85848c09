#pragma once

#include "core/Namespaces.h"

namespace Corvane::Falvora::Model {

/// As the servers number them.
enum class RewardType {
    Soft = 0,
    Hard = 1,
    Premium = 2,
    Experience = 3,
    Chest = 4,
    RewardMultiply = 5,
    ResetChestTimer = 6,
    BattlePass = 7,
    Blueprint = 8,
    Item = 9,
    Miner = 10,
    UpgradePoints = 12,
    EventPoints = 13,
    QuestPoints = 33
};

enum class RewardSource {
    DailyBonus = 0,
    Administrator = 1,
    Advertisement = 2,
    Inapp = 3,
    Chest = 4,
    LevelUp = 5,
    Quest = 7,
    Season = 9,
    BattlePass = 10,
    Contract = 14,
    Undefined = 99
};

}  // namespace Corvane::Falvora::Model
