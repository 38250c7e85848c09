#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/rewards/Reward.h"
#include "engine/base/DateTime.h"

namespace Corvane::Falvora::Model {

enum class ChestType { Daily = 0, Battle = 1, Gold = 2, EpicBattle = 3, Ads = 4, Upgrade = 5, Duel = 6 };
enum class ChestState { TimerNotStarted = 0, IsOpening = 1, ReadyToOpen = 2 };
enum class DropRate { Low = 0, Medium = 1, High = 2, Best = 3 };

/// A possible content of a chest or of the event's wheel.
struct ChestReward : Reward {
    static void Describe(JsonRecord<ChestReward>& json);

    float DropRate = 0;  // its chance in percent
};

using ChestRewardList = std::vector<std::shared_ptr<ChestReward>>;

/// One kind of chest.
struct ChestTemplate {
    static void Describe(JsonRecord<ChestTemplate>& json);

    int Key = 0;
    ChestType Type = ChestType::Daily;
    ChestRewardList ItemTemplates;
    std::string Name;
    int OpenCountMax = 0;
    Model::DropRate DropRate = Model::DropRate::Low;
};

/// A chest that the player holds.
struct ChestProfile {
    static void Describe(JsonRecord<ChestProfile>& json);

    /// Its time has come.
    bool IsReady() const;
    ChestState GetState(ChestType type) const;
    /// When it can be opened, in local time.
    DateTime ExpirationDate() const;

    int Id = 0;  // key of the kind
    int Count = 0;
    int64_t BeginOpeningTimestamp = 0;  // Unix seconds from which it can be opened; 0: not started, -1: ready
};

using ChestProfileList = std::vector<std::shared_ptr<ChestProfile>>;

}  // namespace Corvane::Falvora::Model
