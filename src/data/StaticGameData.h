#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/rewards/AdvertisementTemplate.h"
#include "data/rewards/ChestRecords.h"
#include "data/rewards/SessionReward.h"
#include "data/shop/OfferData.h"
#include "data/tables/BattleEventTemplate.h"
#include "data/tables/GameModeSettings.h"
#include "data/tables/Map.h"
#include "data/tables/MmrTable.h"
#include "data/tables/PlayerLevel.h"

namespace Corvane::Falvora::Model {

/// What the game consists of besides items and offers.
struct StaticGameData {
    static void Describe(JsonRecord<StaticGameData>& json);

    /// Throws InvalidOperationError if there is no such level.
    const PlayerLevel& GetLevel(int level) const;
    bool IsHighestLevel(int64_t level) const { return level == std::ssize(Levels); }
    /// Throws InvalidOperationError if the server doesn't offer the mode.
    const GameModeSettings& FindGameMode(VessikRoomType mode) const;
    /// None for an event that pays nothing.
    RewardList GetEventRewards(BattleEvent battleEvent) const;

    Dictionary<int, Map> MapTemplates;
    std::vector<std::shared_ptr<const ChestTemplate>> ChestTemplates;
    std::vector<GameModeSettings> GameModesSettings;
    std::vector<std::shared_ptr<const OfferData>> ItemOffersData;
    std::vector<PlayerLevel> Levels;
    std::vector<std::shared_ptr<const AdvertisementTemplate>> Advertisements;
    Dictionary<int, RewardList> EventRewards;
    std::vector<BattleEventTemplate> BattleEventsTemplates;
    std::vector<SessionRewardTemplate> SessionRewards;
    Model::MmrTable MmrTable;
};

}  // namespace Corvane::Falvora::Model
