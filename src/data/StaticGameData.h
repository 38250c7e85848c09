#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/BattleEvent.h"
#include "data/VessikRoomType.h"
#include "data/rewards/AdvertisementTemplate.h"
#include "data/rewards/ChestRecords.h"
#include "data/rewards/SessionReward.h"
#include "data/tables/MmrTable.h"

namespace Corvane::Falvora::Model {

/// A battle map.
struct Map {
    Map() = default;
    Map(int key, std::string name, std::string resourceName)
        : Key(key), Name(std::move(name)), ResourceName(std::move(resourceName)) {}
    static void Describe(JsonRecord<Map>& json);

    int Key = 0;
    std::string Name;  ///< of its scene and texts
    std::string ResourceName;
};

/// What a battle event scores in a game mode.
struct BattleEventSettings {
    static void Describe(JsonRecord<BattleEventSettings>& json);

    Model::BattleEvent BattleEvent = Model::BattleEvent::ScoreKill;
    int Score = 0;
};

struct GameModeSettings {
    static void Describe(JsonRecord<GameModeSettings>& json);

    VessikRoomType GameMode = VessikRoomType::All;
    int LevelRequirement = 0;  ///< of the player
    int RequiredLevel = 0;     ///< the same
    int MaxLevel = 0;
    std::vector<int> AvailableMaps;
    std::vector<BattleEventSettings> BattleEvents;
    int CountToWin = 0;  ///< 0: the usual score
};

/// An item with its equipment as the shop offers it.
struct OfferData : OfferItem {
    static void Describe(JsonRecord<OfferData>& json);

    int RewardKey = 0;  ///< what shop offers call it
};

struct PlayerLevel {
    static void Describe(JsonRecord<PlayerLevel>& json);

    int NewLevel = 0;
    int BaseHealth = 100;
    int ExperienceThreshold = 0;
    RewardList Rewards;
};

/// What a battle event pays.
struct BattleEventTemplate {
    static void Describe(JsonRecord<BattleEventTemplate>& json);

    Model::BattleEvent BattleEvent = Model::BattleEvent::ScoreKill;
    std::string Name;
    std::vector<int> RewardKeys;
};

/// What the game consists of besides items and offers.
struct StaticGameData {
    static void Describe(JsonRecord<StaticGameData>& json);

    /// Throws InvalidOperationError if there is no such level.
    const PlayerLevel& GetLevel(int level) const;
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
