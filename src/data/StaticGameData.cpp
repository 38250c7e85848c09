#include "data/StaticGameData.h"

#include "core/json/JsonMappingExtension.h"

namespace Corvane::Falvora::Model {

namespace {

struct EventRewardsEntry {
    static void Describe(JsonRecord<EventRewardsEntry>& json) {
        json.Field<&EventRewardsEntry::Key>("key");
        json.Field<&EventRewardsEntry::Rewards>("data");
    }
    int Key = 0;
    RewardList Rewards;
};

class CustomRewardSerializer {
public:
    Dictionary<int, RewardList> Deserialize(const Json& node) const {
        Dictionary<int, RewardList> rewards;
        for (auto& entry : JsonMappingExtension::Deserialize<std::vector<EventRewardsEntry>>(node)) {
            rewards.Add(entry.Key, std::move(entry.Rewards));
        }
        return rewards;
    }
};

}  // namespace

void StaticGameData::Describe(JsonRecord<StaticGameData>& json) {
    json.Field<&StaticGameData::MapTemplates>("maps");
    json.Field<&StaticGameData::ChestTemplates>("chests");
    json.Field<&StaticGameData::GameModesSettings>("game_types");
    json.Field<&StaticGameData::ItemOffersData>("reward_item_objects");
    json.Field<&StaticGameData::Levels>("levels");
    json.Field<&StaticGameData::Advertisements>("advertisings");
    json.Field<&StaticGameData::EventRewards>("rewards").CustomSerializer<CustomRewardSerializer>();
    json.Field<&StaticGameData::BattleEventsTemplates>("game_events").CanBeNull();
    json.Field<&StaticGameData::SessionRewards>("session_reward").IsOptional().CanBeNull();
    json.Field<&StaticGameData::MmrTable>("mmr_table");
}

const PlayerLevel& StaticGameData::GetLevel(int level) const {
    for (const PlayerLevel& entry : Levels) {
        if (entry.NewLevel == level) return entry;
    }
    throw InvalidOperationError("Can not find level data for " + std::to_string(level));
}

const GameModeSettings& StaticGameData::FindGameMode(VessikRoomType mode) const {
    for (const GameModeSettings& settings : GameModesSettings) {
        if (settings.GameMode == mode) return settings;
    }
    throw InvalidOperationError("No settings for " + EnumToText(mode) + " defined.");
}

RewardList StaticGameData::GetEventRewards(Model::BattleEvent battleEvent) const {
    RewardList rewards;
    for (const BattleEventTemplate& entry : BattleEventsTemplates) {
        if (entry.BattleEvent != battleEvent) continue;
        for (int key : entry.RewardKeys) {
            const RewardList& paid = EventRewards.At(key);
            rewards.insert(rewards.end(), paid.begin(), paid.end());
        }
        break;
    }
    return rewards;
}

}  // namespace Corvane::Falvora::Model
